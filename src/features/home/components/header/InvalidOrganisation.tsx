import { useDispatch, useSelector } from 'react-redux';
import { ConnectedAdvancedModal } from '@/components/modals';
import { appColors } from '@/core/palette';
import { pilotChangesOrganisation } from '@/features/missions/actions/list';
import { getFallbackOrganisationId, getOrgList, getSelectedOrg } from '@/features/missions/selectors/list';
import { getIsOrganisationLoading, getOrganisationTitle } from '../../selectors/header';
import { getHasMissionInProgress } from '../../selectors/rows';
import { useLogout } from '../useLogout';

const describe = (hasOrganisations: boolean, canSwitch: boolean): string =>
  [
    `${hasOrganisations ? "Can't find the selected organisation" : 'Organisations did not load'} `,
    '',
    '',
    'Please check your network connection and ',
    `tap "Retry" to try again${canSwitch ? ', or' : ''}`,
    ...(canSwitch ? ['"Switch" to switch organisations'] : []),
  ].join('\n');

/**
 * Covers the app while no valid organisation is selected, except during a running mission. Without any organisation to
 * switch to, the user can still log out.
 */
export const InvalidOrganisation = ({ onRetry }: { onRetry: () => void }) => {
  const dispatch = useDispatch();
  const logout = useLogout();
  const selected = useSelector(getSelectedOrg);
  const isLoading = useSelector(getIsOrganisationLoading);
  const hasOrganisations = useSelector(getOrgList).length > 0;
  const fallback = useSelector(getFallbackOrganisationId);
  const title = useSelector(getOrganisationTitle);
  const hasRunningMission = useSelector(getHasMissionInProgress);
  const canSwitch = fallback !== undefined;
  return (
    <ConnectedAdvancedModal
      isVisible={selected === 'INVALID' && !isLoading && !hasRunningMission}
      themeColor={appColors.brandPrimaryDarker}
      header={title}
      body={describe(hasOrganisations, canSwitch)}
      leftButtonText={canSwitch ? 'Switch' : 'Logout'}
      onLeftButtonPress={() => (canSwitch ? dispatch(pilotChangesOrganisation(fallback, selected)) : logout())}
      rightButtonText="Retry"
      onRightButtonPress={onRetry}
      onCloseModal={() => {}}
    />
  );
};
