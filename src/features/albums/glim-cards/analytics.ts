/** What analytics hear of the albums' screens. */

import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';

export const trackMenuShowed = (host: Host, albumId: number): void =>
  logEvent(host, 'COLLECTIBLES_MENU_SHOWED', { album_id: String(albumId) });
export const trackMenuClicked = (host: Host, name: string): void => logEvent(host, 'COLLECTIBLES_MENU_CLICKED', { name });
export const trackSetClicked = (host: Host, albumId: number, setId: number): void =>
  logEvent(host, 'COLLECTIBLES_SET_CLICKED', { album_id: String(albumId), set_id: String(setId) });
export const trackShowMeTutorialClicked = (host: Host): void => logEvent(host, 'COLLECTIBLES_SHOW_ME_TUTORIAL_CLICKED', {});
export const trackPacksOpened = (host: Host, triggerSource: string): void =>
  logEvent(host, 'COLLECTIBLES_PACK_SELECT_SCREEN_OPENED', { trigger_source: triggerSource });
export const trackBigCardInfoClicked = (host: Host, cardId: number): void =>
  logEvent(host, 'COLLECTIBLES_BIG_CARD_INFO_BUTTON_CLICKED', { card_id: String(cardId) });
export const logOnWosIndicationClick = (host: Host): void => logEvent(host, 'COLLECTIBLES_ALBUM_WOS2_INDICATION_CLICK', {});
