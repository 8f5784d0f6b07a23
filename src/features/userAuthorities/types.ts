export type UserAuthorityDocument = {
  id: number;
  attachmentVersionId: number;
  name: string;
  purpose: string | null;
  contentType: string;
  requirementId: number | null;
  uploadTime: string;
};

export type UserAuthority = {
  id: number;
  name: string;
  isPrimary: boolean;
  authorities: {
    id: number;
    identifier?: string;
    startDate?: string | null;
    expiryDate?: string | null;
    attachments?: UserAuthorityDocument[];
  }[];
};
