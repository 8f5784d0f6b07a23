import { uniqBy } from 'es-toolkit';
import {
  findRpaComponentsByRpaId,
  findRpaTypeMaintenanceByRpaId,
  findRpaValidTaskTypesByRpaId,
} from '@/features/missions/rules/lookups';
import { type MaintenanceTaskType, ResourceCategory, type SchematicComponent } from '../types';

export const toRpaSchematic = (...rpa: Parameters<typeof findRpaTypeMaintenanceByRpaId>) => ({
  taskTypes: findRpaValidTaskTypesByRpaId(...rpa) ?? [],
  components: findRpaComponentsByRpaId(...rpa)?.filter((component) => component?.componentType) ?? [],
  attachments: findRpaTypeMaintenanceByRpaId(...rpa)?.schematic?.attachments ?? [],
});

export type RpaSchematic = ReturnType<typeof toRpaSchematic>;

const ofCraft = (components: SchematicComponent[]) =>
  components.filter(({ componentType }) => componentType.resourceCategory === ResourceCategory.CRAFT);

export const listComponentTypes = ({ components }: RpaSchematic) =>
  uniqBy(
    ofCraft(components).map(({ componentType }) => componentType),
    ({ name }) => name,
  );

export const listComponentsOfType = ({ components }: RpaSchematic, typeName: string) =>
  ofCraft(components).filter(({ componentType }) => componentType.name === typeName);

/** The picture of a type is that of its first component, if the schematic still has it. */
export const findPictureOfType = ({ components, attachments }: RpaSchematic, typeName: string) => {
  const first = components.find(({ componentType }) => componentType.name === typeName);
  const attachment = attachments.find(({ id }) => id === first?.attachmentId);
  if (!first?.resourceSchematicId || !attachment) return undefined;
  const { resourceSchematicId, attachmentId } = first;
  return { resourceSchematicId, attachmentId, attachmentType: attachment.contentType };
};

export type SchematicPicture = NonNullable<ReturnType<typeof findPictureOfType>>;

export type TaskIcon = Omit<MaintenanceTaskType, 'enabled'>;

export const NOTE: TaskIcon = { id: 100, name: 'Note', icon: 'plus-circle', iconFamily: 'Feather' };

export const taskIcons = ({ taskTypes }: RpaSchematic): TaskIcon[] => [...taskTypes, NOTE];
