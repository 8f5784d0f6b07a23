import { use, useState } from 'react';
import { useSelector } from 'react-redux';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { genericEventLogging } from '@/core/analytics';
import { SIDE_ALL_NOTIFICATIONS_VIEW_OPENING, SIDE_MENU_OPENING } from '@/core/constants/analyticsEvents';
import { getPersonalOrgFeatureFlags } from '@/features/missions/selectors/list';
import { SideMenuNotificationPanel } from '@/features/notifications/components/SideMenuNotificationPanel';
import { isPushNotificationEnabled } from '@/features/notifications/rules/isPushNotificationEnabled';
import { ConnectedSideMenuPanel } from './menu/ConnectedSideMenuPanel';
import { SideDrawer } from './SideDrawer';

type Drawer = 'menu' | 'notifications';

/** The menu and the notifications beside a home screen, which draws `drawers` last. */
export const useHomeDrawers = () => {
  const { mixpanel } = use(MixpanelContext);
  const hasNotifications = isPushNotificationEnabled(useSelector(getPersonalOrgFeatureFlags));
  const [openDrawer, setOpenDrawer] = useState<Drawer>();
  const open = (drawer: Drawer, event: string) => () => {
    setOpenDrawer(drawer);
    genericEventLogging(mixpanel, event);
  };
  const onDrawerClose = () => setOpenDrawer(undefined);

  return {
    isDrawerOpen: openDrawer !== undefined,
    onDrawerOpen: open('menu', SIDE_MENU_OPENING),
    /** Absent where the user has no notifications. */
    onLeftDrawerOpen: hasNotifications ? open('notifications', SIDE_ALL_NOTIFICATIONS_VIEW_OPENING) : undefined,
    onDrawerClose,
    drawers: (
      <>
        {hasNotifications && (
          <SideDrawer side="left" isOpen={openDrawer === 'notifications'} onClose={onDrawerClose}>
            <SideMenuNotificationPanel isDrawerOpen={openDrawer === 'notifications'} onClosePress={onDrawerClose} />
          </SideDrawer>
        )}
        <SideDrawer side="right" isOpen={openDrawer === 'menu'} onClose={onDrawerClose}>
          <ConnectedSideMenuPanel onClosePress={onDrawerClose} />
        </SideDrawer>
      </>
    ),
  };
};
