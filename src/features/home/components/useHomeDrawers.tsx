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

/**
 * The side menu and the notification panel of a home screen, which renders `drawers` last. A new value of `openedAt`
 * means that the user has returned to the screen, and closes both.
 */
export const useHomeDrawers = (openedAt?: number) => {
  const { mixpanel } = use(MixpanelContext);
  const hasNotifications = isPushNotificationEnabled(useSelector(getPersonalOrgFeatureFlags));
  const [opened, setOpened] = useState<{ drawer: Drawer; openedAt?: number }>();
  const openDrawer = opened?.openedAt === openedAt ? opened?.drawer : undefined;
  const open = (drawer: Drawer, event: string) => () => {
    setOpened({ drawer, openedAt });
    genericEventLogging(mixpanel, event);
  };
  const onDrawerClose = () => setOpened(undefined);

  return {
    isDrawerOpen: openDrawer !== undefined,
    onDrawerOpen: open('menu', SIDE_MENU_OPENING),
    /** Undefined if notifications are not enabled for the user. */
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
