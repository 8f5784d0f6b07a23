import { StyleSheet } from 'react-native';
import { moderateScale } from '@/core/sizes';

export const styles = StyleSheet.create({ footer: { margin: moderateScale(10) } });
