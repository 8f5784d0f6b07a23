import { Payload, PayloadOperations, RpStation } from '@/assets/imgs/equipment/Equipment';
import type { Picture } from '@/assets/picture';
import type { EquipmentGroup } from '../../rules/equipmentGroups';

export const GROUP_PICTURES: Record<EquipmentGroup, Picture> = {
  Payload,
  'RP Station': RpStation,
  'Payload Operations': PayloadOperations,
};
