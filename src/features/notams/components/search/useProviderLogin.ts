import { useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getNetworkConnected } from '@/features/device/selectors';
import { postUserGenericCredentials, updateUserGenericCredentialsLog } from '@/features/login/actions';
import { checkGenericCredentialsByIntegration } from '@/features/login/rules/genericCredentials';
import { getGenericCredentialsLogs, getUpdatingGenericCredentialsStatus } from '@/features/login/selectors';
import { getNotamsErrorCode } from '@/features/missionDetails/selectors';
import { DEFAULT_INTEGRATION, getIntegrationName } from '../../rules/access';
import { NOT_SETUP } from '../../rules/notamFailures';
import { INVALID_CREDENTIALS_MESSAGE, type NotamAccessState } from '../../types';

export type LoginStatus = 'idle' | 'saving' | 'saved' | 'notSaved' | 'rejected';

const EMPTY_FORM = { username: '', password: '', isPasswordShown: false };

/** The user's login at the NOTAM provider. The typed name and password are kept only here, never in the store. */
export const useProviderLogin = (access: NotamAccessState) => {
  const dispatch = useDispatch();
  const isOnline = useSelector(getNetworkConnected);
  const logs = useSelector(getGenericCredentialsLogs);
  const isSending = useSelector(getUpdatingGenericCredentialsStatus);
  const errorCode = useSelector(getNotamsErrorCode);
  const [form, setForm] = useState(EMPTY_FORM);
  const [status, setStatus] = useState<LoginStatus>('idle');
  // The provider of the last login. A rejection replaces the log entry that would name it.
  const [asked, setAsked] = useState<string>();

  const integration =
    access.integration ??
    logs.find(({ message }) => message === errorCode)?.integration ??
    asked ??
    DEFAULT_INTEGRATION;
  const isNeeded = access.state === 'login' || checkGenericCredentialsByIntegration(logs, integration);
  const isRejected = logs.some((log) => log.integration === integration && log.message === INVALID_CREDENTIALS_MESSAGE);

  if (status === 'saving' && !isSending) {
    if (isNeeded) setStatus(isRejected ? 'rejected' : 'notSaved');
    else {
      setStatus('saved');
      setForm(EMPTY_FORM);
    }
  }
  if (status === 'saved' && isNeeded) setStatus('rejected');

  const canSubmit = form.username !== '' && form.password !== '' && !isSending && status !== 'saved';
  return {
    form,
    status,
    isNeeded,
    canSubmit,
    isFormShown: isNeeded || status === 'saving',
    integrationName: getIntegrationName(integration),
    edit: (fields: Partial<typeof EMPTY_FORM>) => setForm((held) => ({ ...held, ...fields })),
    submit: () => {
      if (!canSubmit) return;
      if (isOnline) dispatch(postUserGenericCredentials(form.username, form.password, integration));
      setAsked(integration);
      setStatus(isOnline ? 'saving' : 'notSaved');
    },
    reset: () => {
      setForm(EMPTY_FORM);
      setStatus('idle');
      if (isRejected) dispatch(updateUserGenericCredentialsLog(integration, true, NOT_SETUP));
    },
  };
};

export type ProviderLogin = ReturnType<typeof useProviderLogin>;
