import { RefreshControl } from 'react-native';
import type { PullToRefreshProps } from './types';

export const PullToRefresh = (props: PullToRefreshProps) => <RefreshControl {...props} refreshing={false} />;
