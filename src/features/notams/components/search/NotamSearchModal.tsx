import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { SearchBar } from '@/components/inputs/SearchBar';
import { ConnectedAdvancedModal } from '@/components/modals/AdvancedModal';
import { BlankIndications } from '@/components/panels/BlankIndications';
import { FadeInView } from '@/components/panels/FadeInView';
import { appColors } from '@/core/palette';
import { getNotamsErrorCode } from '@/features/missionDetails/selectors';
import { getAdditionalDataMissionListByMissionId } from '@/features/missions/selectors/list';
import type { RootState } from '@/store/rootState';
import { notamKey } from '../../rules/identity';
import { SEARCH_FAILED } from '../../types';
import { NotamItem, type NotamListing } from '../NotamItem';
import { notamStyles, SPACE } from '../styles';
import { ProviderLoginForm } from './ProviderLoginForm';
import { CODE_LENGTH, type NotamSearch } from './useNotamSearch';
import type { ProviderLogin } from './useProviderLogin';

type Props = { search: NotamSearch; login: ProviderLogin; listing: NotamListing; lockedReason?: string };

const Results = ({ search, listing }: Pick<Props, 'search' | 'listing'>) => {
  const errorCode = useSelector(getNotamsErrorCode);
  const results = useSelector(
    (state: RootState) => getAdditionalDataMissionListByMissionId(state, listing.mission?.id)?.notams,
  );
  if (!listing.isOnline)
    return (
      <BlankIndications topMessage="No connection" message="The search will run again as soon as you're back online." />
    );
  if (search.isSearching)
    return (
      <View accessible accessibilityRole="progressbar" accessibilityLabel="Searching" style={styles.spinner}>
        <SpinningIcon size={SPACE * 3} />
      </View>
    );
  if (search.text.length < CODE_LENGTH)
    return <BlankIndications message="Type a 4-letter aerodrome code, e.g. YBBB, to search NOTAMs." />;
  if (!results?.length) {
    if (errorCode)
      return <BlankIndications topMessage={errorCode === SEARCH_FAILED ? errorCode : 'Invalid Aerodrome Code'} />;
    // For most wrong codes the server reports no error, only an empty list.
    return (
      <BlankIndications topMessage={`No NOTAMs for ${search.text}`} message="Check the code: a wrong one has none." />
    );
  }
  return results.map((notam) => <NotamItem key={notamKey(notam)} notam={notam} listing={listing} isResult />);
};

const AerodromeSearch = ({ search, login, listing, lockedReason }: Props) => (
  <>
    <SearchBar
      placeholder="Search Aerodrome Code"
      maxLength={CODE_LENGTH}
      autoCapitalize="characters"
      editable={!search.isSearching}
      value={search.text}
      onChangeText={search.type}
    />
    {lockedReason && <Text style={notamStyles.note}>{lockedReason}</Text>}
    {login.status === 'saved' && (
      <Text style={[notamStyles.note, styles.saved]}>
        {search.text.length === CODE_LENGTH
          ? `${login.integrationName} login saved. Checking it with a search…`
          : `${login.integrationName} login saved. Search an aerodrome code to check it works.`}
      </Text>
    )}
    <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" contentContainerStyle={styles.results}>
      <Results search={search} listing={listing} />
    </ScrollView>
  </>
);

/** The search for an aerodrome's NOTAMs. If it needs a login at the provider, the login form is shown instead. */
export const NotamSearchModal = (props: Props) => {
  const { search, login, listing } = props;
  const { isFormShown } = login;
  const close = () => {
    login.reset();
    search.close();
  };
  return (
    <ConnectedAdvancedModal
      isVisible
      header="Available NOTAMs"
      themeColor={listing.themeColor}
      style={styles.dialog}
      hideLeftButton={!isFormShown}
      leftButtonText="Close"
      buttonTextStyleLeft={styles.close}
      rightButtonText={isFormShown ? 'Login' : 'Close'}
      rightButtonDisabled={isFormShown && !login.canSubmit}
      loading={login.status === 'saving'}
      onCloseModal={(isLeft) => (isFormShown && !isLeft ? login.submit() : close())}
    >
      <FadeInView key={String(isFormShown)} opacity={1} duration={200} style={notamStyles.dialogContent}>
        {isFormShown ? <ProviderLoginForm login={login} /> : <AerodromeSearch {...props} />}
      </FadeInView>
    </ConnectedAdvancedModal>
  );
};

const styles = StyleSheet.create({
  dialog: { height: '95%' },
  close: { color: appColors.black },
  saved: { color: appColors.approvedGreen },
  results: { gap: SPACE, paddingVertical: SPACE / 2 },
  spinner: { padding: SPACE * 3 },
});
