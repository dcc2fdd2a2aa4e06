import { request, topic } from '../../../runtime/bus.ts';

/** Newer versions of the game. */
export const DynamicClient = topic('GB.DynamicClient', {
  updateInfo: request<void, { clientCanBeDynamicallyUpdated: boolean; needToNotifyUserAboutUpdate: boolean }>('GetDynamicUpdateInfo', {
    clientCanBeDynamicallyUpdated: false,
    needToNotifyUserAboutUpdate: false,
  }),
  /** Tells the player that there is one, and updates if they want to. Answers whether they did. */
  showUpdate: request<void, boolean>('ShowDynamicUpdatePopup', false),
  /**
   * The same for what the player cannot have without it, by the name that they read. If the game can't bring the update by
   * itself, it leads to the store.
   */
  showUpdateRequired: request<{ featureName: string } | void, boolean>('ShowUpdateRequiredPopup', false),
  /** Keeps the player out of the lobby, and asks them to update. */
  showForceUpdate: request<{ reason: 'KILL_SWITCH' }>('ShowForceUpdatePopup'),
  /** The page loads again, and with it the newest version. */
  update: request('PerformDynamicUpdate'),
});
