import { useDispatch, useSelector } from 'react-redux';
import { IconFA } from '@/components/icons/IconFA';
import { ConnectedAdvancedModal } from '@/components/modals/AdvancedModal';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getAuthUser } from '@/features/login/selectors';
import { addDisclaimerUserId } from '@/features/notifications/actions';
import { DISCLAIMER_MODAL } from '@/features/notifications/rules/guidance';
import { getDisclaimerByAirspaceCheckJurisdiction } from '@/features/notifications/selectors';
import { getAirspaceCheckJurisdiction } from '../../selectors';

/** The disclaimer of the check's jurisdiction, once for each user. */
export const AirspaceDisclaimerModal = () => {
  const dispatch = useDispatch();
  const code = useSelector(getAirspaceCheckJurisdiction) ?? '';
  const userId = useSelector(getAuthUser)?.id;
  const closedBy = useSelector(getDisclaimerByAirspaceCheckJurisdiction)?.userIds;
  const disclaimer = DISCLAIMER_MODAL[code];
  if (!disclaimer || !userId || closedBy?.includes(userId)) return null;
  return (
    <ConnectedAdvancedModal
      isVisible
      hideLeftButton
      themeColor={appColors.exclamationYellow}
      customerIcon={<IconFA name="exclamation" type="FontAwesome6" size={moderateScale(25)} color={appColors.black} />}
      header={disclaimer.title}
      body={disclaimer.body}
      rightButtonText="OK"
      onCloseModal={() => dispatch(addDisclaimerUserId(code, userId))}
    />
  );
};
