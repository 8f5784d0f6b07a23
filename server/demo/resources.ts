import type { BatterySet, Craft, Equipment, ResourceStatus, RpaType, RpaTypeMaintenance } from '../types';

export const rpaTypes: RpaType[] = [
  { id: 1, make: 'Kestrel', model: 'K4', propulsionSystem: 'ELECTRIC', compatibleBatteryTypeIdList: [1] },
  { id: 2, make: 'Heron', model: 'H1', propulsionSystem: 'FUEL', compatibleBatteryTypeIdList: [] },
  { id: 3, make: 'Kestrel', model: 'Mini', propulsionSystem: 'ELECTRIC', compatibleBatteryTypeIdList: [2] },
];

type Rpa = Pick<Craft, 'id' | 'nickname' | 'rpaTypeId'> & Partial<Craft>;

const rpas: Rpa[] = [
  {
    id: 41,
    nickname: 'Alpha',
    rpaTypeId: 1,
    nfcUid: '04A1B2C3',
    associatedBatterySetIdList: [61],
    associatedEquipmentIdList: [71],
  },
  { id: 42, nickname: 'Bravo', rpaTypeId: 1 },
  { id: 43, nickname: 'Mule', rpaTypeId: 2 },
  { id: 44, nickname: 'Crate', rpaTypeId: 3, status: 'UNSERVICEABLE' },
  { id: 45, nickname: 'Trainer', rpaTypeId: 1, isDummy: true },
];

/** The fleet of Harbour Works or, with other ids, that of Ridge Survey. */
export const fleet = (rpaOffset = 0, resourceOffset = 0): Craft[] =>
  rpas.map((rpa) => ({
    status: 'SERVICEABLE',
    isDummy: false,
    manufacturerSerialNumber: `SN-${4100 + rpa.id + rpaOffset}`,
    internalSerialNumber: `R-${rpa.id + rpaOffset}`,
    nfcUid: null,
    workgroupIdList: [],
    ...rpa,
    id: rpa.id + rpaOffset,
    associatedBatterySetIdList: (rpa.associatedBatterySetIdList ?? []).map((id) => id + resourceOffset),
    associatedEquipmentIdList: (rpa.associatedEquipmentIdList ?? []).map((id) => id + resourceOffset),
  }));

const batteryTypes = { 1: { make: 'Kestrel', model: 'TB-60' }, 2: { make: 'Kestrel', model: 'Mini cell' } };

const batterySet = (
  id: number,
  name: string,
  batteryTypeId: 1 | 2,
  status: ResourceStatus = 'SERVICEABLE',
  isDummy = false,
): BatterySet => ({
  id,
  name,
  status,
  isDummy,
  batteries: ['A', 'B'].map((half) => ({
    manufacturerSerialNumber: `BT-${id}${half}`,
    batteryTypeMake: batteryTypes[batteryTypeId].make,
    batteryTypeModel: batteryTypes[batteryTypeId].model,
    batteryTypeId,
  })),
});

export const batterySets = (offset = 0): BatterySet[] => [
  batterySet(61 + offset, 'Set A', 1),
  batterySet(62 + offset, 'Set B', 1, 'UNDER_MAINTENANCE'),
  batterySet(63 + offset, 'Mini set', 2),
  batterySet(64 + offset, 'Practice set', 1, 'SERVICEABLE', true),
];

const equipment = (
  id: number,
  name: string,
  equipmentCategory: Equipment['equipmentType']['equipmentCategory'],
  status: ResourceStatus = 'SERVICEABLE',
  isDummy = false,
): Equipment => ({ id, name, status, isDummy, equipmentType: { equipmentCategory } });

export const equipmentList = (offset = 0): Equipment[] => [
  equipment(71 + offset, 'Zoom camera', 'PAYLOAD'),
  equipment(72 + offset, 'Ground controller', 'CONTROLLER'),
  equipment(73 + offset, 'Field monitor', 'MONITOR', 'UNSERVICEABLE'),
  equipment(74 + offset, 'Practice mast', 'OTHER', 'SERVICEABLE', true),
];

const iconFamily = 'FONT_AWESOME';
const component = (id: number, name: string, icon: string, designation: string, attachmentId: number) => ({
  id,
  designation,
  resourceSchematicId: 5,
  attachmentId,
  componentType: { name, icon, iconFamily, resourceCategory: 'CRAFT' } as const,
});

export const rpaTypeMaintenance: { [rpaTypeId: string]: RpaTypeMaintenance } = {
  1: {
    taskTypes: [
      { id: 1, name: 'Inspect', icon: 'search', iconFamily, enabled: true },
      { id: 2, name: 'Replace', icon: 'exchange-alt', iconFamily, enabled: true },
      { id: 3, name: 'Paint', icon: 'paint-brush', iconFamily, enabled: false },
    ],
    schematic: {
      attachments: [
        { id: 51, contentType: 'image/svg+xml' },
        { id: 52, contentType: 'image/png' },
      ],
      components: [
        component(1, 'Propeller', 'fan', 'Front left', 51),
        component(2, 'Propeller', 'fan', 'Front right', 51),
        component(3, 'Motor', 'cog', 'Rear', 52),
      ],
    },
  },
};
