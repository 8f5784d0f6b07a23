import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { shallowEqual, useDispatch, useSelector } from 'react-redux';
import { EMPTY_LIST } from '@/core/selecting';
import { getMissionDetailsLoadingNotams } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { fetchMissionAdditionalNotams, updateAdditionalDataMissionNotams } from '@/features/missions/actions/list';
import type { RootState } from '@/store/rootState';
import { findRowKeys } from '../../rules/identity';
import { getNotamRows } from '../../selectors';
import { NotamFailure } from '../../types';

export const CODE_LENGTH = 4;

type Options = { missionId: number | undefined; needsLogin: boolean; openOnMount: boolean };

/** Calls `onFailure` when a NOTAM change fails because the login is missing. Earlier failures do not count. */
const useLoginFailure = (missionId: number | undefined, onFailure: () => void) => {
  const keys = useSelector(
    (state: RootState) =>
      missionId === undefined
        ? EMPTY_LIST
        : findRowKeys(getNotamRows(state), missionId, ({ failure }) => failure === NotamFailure.CREDENTIALS),
    shallowEqual,
  );
  const known = useRef<string[]>(keys);
  const tell = useEffectEvent(onFailure);
  useEffect(() => {
    if (keys.some((key) => !known.current.includes(key))) tell();
    known.current = keys;
  }, [keys]);
};

/** The state of the search dialog. Kept outside the dialog, which is removed while a NOTAM's text is shown. */
export const useNotamSearch = ({ missionId, needsLogin, openOnMount }: Options) => {
  const dispatch = useDispatch();
  const isOnline = useSelector(getNetworkConnected);
  const isSearching = useSelector(getMissionDetailsLoadingNotams);
  const isPossible = missionId !== undefined && isOnline;
  const [isOpen, setIsOpen] = useState(openOnMount && isPossible);
  const [text, setText] = useState('');

  const clearResults = () => missionId !== undefined && dispatch(updateAdditionalDataMissionNotams(missionId, []));
  const search = (code: string) => isPossible && dispatch(fetchMissionAdditionalNotams(missionId, code));
  const show = (isShown: boolean) => {
    setText('');
    clearResults();
    setIsOpen(isShown);
  };

  useLoginFailure(missionId, () => setIsOpen(true));

  const searchAgain = useEffectEvent(() => isOpen && text.length === CODE_LENGTH && search(text));
  useEffect(() => {
    if (isOnline && !needsLogin) searchAgain();
  }, [isOnline, needsLogin]);

  useEffect(
    () => () => {
      if (missionId !== undefined) dispatch(updateAdditionalDataMissionNotams(missionId, []));
    },
    [missionId, dispatch],
  );

  return {
    isOpen,
    isSearching,
    text,
    open: () => isPossible && show(true),
    close: () => show(false),
    type: (typed: string) => {
      if (isSearching) return;
      const code = typed.toUpperCase();
      setText(code);
      // Also if one code is pasted over another: a failed search must not show the previous code's NOTAMs.
      if (text.length === CODE_LENGTH) clearResults();
      if (code.length === CODE_LENGTH) search(code);
    },
  };
};

export type NotamSearch = ReturnType<typeof useNotamSearch>;
