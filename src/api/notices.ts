import type { NoticeCriteria, NoticePage } from '@/features/notices/types';
import { type QueryText, sendQuery } from './graphql';
import type { RequestHeaders } from './headers';

type Variables = { criteria: NoticeCriteria; sortFields: never[]; page: number; pageSize: number };

const FIND_NOTICES: QueryText<{ findNotices: NoticePage | null }, Variables> = `
  query findNotices($criteria: NoticeCriteria!, $sortFields: [NoticeSortField], $page: Int, $pageSize: Int) {
    findNotices(criteria: $criteria, sortFields: $sortFields, page: $page, pageSize: $pageSize) {
      count
      results {
        id
        subject
        description
        startTime
        endTime
        requiresAcknowledgement
        audience
        pointOfContact
        pointOfContactPhoneNumber
        location { name type geometry properties }
        importance
        status
        attachmentList {
          id
          attachmentVersionId
          name
          description
          purpose
          contentType
          version
          originalFileName
          changes
          uploadTime
          requiresAcknowledgement
          requirementId
        }
        linkList { id title url }
        upperLimit { height units datum }
        lowerLimit { height units datum }
        noticeType { id name archived description icon iconFamily colour }
        currentUserAcknowledgementTime
        operatingRequirement
        displayLocation {
          type: __typename
          spriteList { id url }
          featureCollection { type features { type properties geometry } }
        }
      }
    }
  }
`;

/** Fetches one page, counted from 0; the server decides the order. */
export const fetchNotices = (criteria: NoticeCriteria, headers: RequestHeaders, page = 0, pageSize = 10) =>
  sendQuery(
    FIND_NOTICES,
    { criteria, sortFields: [], page, pageSize: pageSize || 10 },
    headers,
    ({ findNotices }) => findNotices,
  );
