import { BASE_URL } from '@/core/config';
import type { InFieldMaintenanceCommand, MaintenanceLog } from '@/features/maintenance/types';
import type { RequestHeaders } from './headers';
import { isRecordWith, orEmpty } from './replies';
import { send } from './send';

export const postInFieldMaintenance = (missionId: number, body: InFieldMaintenanceCommand, headers: RequestHeaders) =>
  send<MaintenanceLog | null>(
    'postInFieldMaintenance',
    { method: 'POST', url: `${BASE_URL}/mobileapi/user/missions/${missionId}/maintenance`, data: body, headers },
    { isReply: orEmpty(isRecordWith({ id: Number.isInteger })) },
  );

export const getSchematicAttachmentUrl = (attachmentId: number, resourceSchematicId: number, organisationId: number) =>
  `${BASE_URL}/mobileapi/schematics/${resourceSchematicId}/attachments/${attachmentId}?managingOrganisationId=${organisationId}`;

/** Whether the body is an SVG drawing, and not the login page of a Wi-Fi network that contains one. */
const isDrawing = (body: unknown) => typeof body === 'string' && /<(svg|html|body)\b/i.exec(body)?.[1] === 'svg';

/** The text of an SVG picture. */
export const getSchematicAttachment = (
  attachmentId: number,
  resourceSchematicId: number,
  managingOrganisationId: number,
  headers: RequestHeaders,
) =>
  send<string | null>(
    'getSchematicAttachment',
    {
      url: getSchematicAttachmentUrl(attachmentId, resourceSchematicId, managingOrganisationId),
      responseType: 'text',
      headers,
    },
    { isMarkup: true, isReply: orEmpty(isDrawing) },
  );
