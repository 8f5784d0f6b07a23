type AuthorisationTag = 'completed' | 'cancelled' | 'approvedDeclared' | 'pending' | 'provisional' | 'default';

/** Kinds of external airspace authorisation. An empty tag shows the authorisation's id alone. */
export const AuthorisationTypes: readonly { name: string; value: string; tag: Record<AuthorisationTag, string> }[] = [
  {
    name: 'AirShare',
    value: 'NZL_AIRSHARE',
    tag: {
      completed: 'Airshare Authorisation Request {{ approvedId }} Closed',
      cancelled: 'Authorisation Request Cancelled ({{ approvedId }})',
      approvedDeclared: 'AirShare Authorisation Request Approved ({{ approvedId }})',
      pending: 'AirShare Authorisation Request Pending Decision ({{ approvedId }})',
      provisional: 'AirShare Authorisation Request Approved Provisionally ({{ approvedId }})',
      default: '',
    },
  },
  {
    name: 'CASA',
    value: 'AUS_CASA_AUTHORISATION',
    tag: {
      completed: 'CASA Automated Authorisation Instrument {{ approvedId }} Closed',
      cancelled: 'Automated Authorisation Request Cancelled {{ approvedId }}',
      approvedDeclared: '',
      pending: '',
      provisional: '',
      default: 'CASA Automated Authorisation Instrument Created {{ approvedId }}',
    },
  },
  {
    name: 'FIMS',
    value: 'AUS_ASA_FIMS',
    tag: { completed: '', cancelled: '', approvedDeclared: '', pending: '', provisional: '', default: '' },
  },
];
