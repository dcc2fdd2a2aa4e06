/** The wall's own scenes. Those of its messages are in `rows.ts`. */

import { button, counted, field, holder, label, list, picture, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';

/**
 * The strings are ids of nodes in `wall.scene.ts`, and the keys are what code uses: `view.tabs` is
 * the node `wallTabs`. An id or a state such as 'open' has to be changed in both places.
 */
export const WallMain = sceneView('Wall/MainVer2/sceneWallMain@.object', {
  root: holder('wall'),
  tabs: holder('wallTabs'),
  area: list('wallArea'),
  empty: holder('nothingSaid'),
  newMessage: counted(button('newMessageBtn')),
  newMessages: holder('newMessageBadge'),
  extras: states('extras', 'closed', 'open'),
  asks: holder('asks'),
  stickers: list('stickers'),
  input: field('inputField'),
  openExtras: counted(button('extrasBtn')),
  send: counted(button('sendBtn')),
});
export type WallView = ViewOf<typeof WallMain>;

/**
 * `wallTabs` makes one for each tab. It sets `look` to 'on' for the chosen one, and fills `name`,
 * which is empty in the scene.
 */
export const TabView = sceneView('Wall/MainVer2/sceneWallTab.object', {
  choose: counted(button('wallTabBtn')),
  look: states('wallTabStates', 'off', 'on'),
  name: label('wallTabTxt'),
  badge: holder('wallTabBadge'),
});
export const StickerView = sceneView('Wall/MainVer2/sceneSticker.object', {
  send: button('stickerBtn'),
  picture: picture('stickerPicture', 'fit'),
});
/**
 * The scene leaves `askTxt` empty, so whoever makes the button must also set its name.
 */
export const AskView = sceneView('Wall/MainVer2/sceneAsk.object', { ask: counted(button('askBtn')), name: label('askTxt') });
