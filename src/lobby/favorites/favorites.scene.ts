/*
 * Lays out the favourites' popup and the single choice inside it. The popup holds a scrolling grid
 * of machines, a count, a hint and a button to finish; choose.ts finds these nodes by their ids,
 * so ids and scene paths must agree with the views there. The popup is made once for each asset
 * set, and both share the one choice scene.
 */
import { button, container, full, holder, list, looks, scene, sprite, text } from '../../engine/scenes/source.ts';
import { captionButton, mark } from '../../framework/look/buttons.ts';
import { sideBar } from '../../framework/look/parts.ts';
import { message } from '../../framework/look/popups.ts';
import { well } from '../../framework/look/theme.ts';

/**
 * Wraps within the 340 by 44 place of the hint, as both texts share it.
 */
const howTo = (caption: string) => text(caption, 'small', { size: full, wrap: true });

/** An installed web app has the system's bars around it, so its popup is a little lower. */
const popup = (assets: string, height: number) =>
  scene(
    `${assets}/sceneFavoritesPopup@.object`,
    message(
      { size: [1000, height], y: 18, upright: { size: [680, 1020] }, title: 'favorites_title', close: 'closeBtn' },
      well(
        { margin: [0, 0, 0, 80] },
        list('machines', { columns: 6, gap: 8, padding: 12, rowLength: 200, size: full, margin: [12, 6, 12, 6], upright: { columns: 4 } }),
        sideBar('machines', { x: -4, track: 'ui/progress-track' }),
      ),
      sprite('ui/star', { at: 'bottom left', y: -8, size: [52, 52] }),
      text('', 'label', { id: 'countTxt', at: 'bottom left', x: 62, y: -14, size: [280, 40], align: 'left' }),
      looks(
        { id: 'infoTxtContainer', at: 'bottom', x: 50, y: -14, size: [340, 44], upright: { gone: true } },
        { TxtShow: howTo('favorites_how'), WebTxtShow: howTo('favorites_how_web') },
      ),
      captionButton('doneBtn', 'favorites_done', { at: 'bottom right', size: [220, 68] }),
    ),
  );

/**
 * The icon's 168 by 234 at scale 0.83 comes to about 139 by 194, just inside the 140 by 196 cell.
 * The button is last and fills the cell, so a tap anywhere on the machine counts. All that marks a
 * choice sits in one container, which the row shows or hides as a whole.
 */
const choice = scene(
  'Lobby/sceneFavoriteChoice.object',
  container(
    { size: [140, 196] },
    holder('iconHolder', { size: [168, 234], scale: 0.83 }),
    container(
      { id: 'chosen', size: full },
      sprite('kit/highlight', { size: full, margin: -4, tint: '#8cff4a', alpha: 0.3 }),
      sprite('kit/card-edge', { size: full, margin: -5, tint: '#8cff4a' }),
      // Below the tile's jackpot and medal, and above its name.
      container({ at: 'left', x: -12, y: -6, size: [56, 56] }, sprite('ui/round-green', { size: full }), mark('check', 34)),
    ),
    button('chooseBtn', { size: full }),
  ),
);

/**
 * The heights 600 and 560 are for a lying screen; upright, both popups take 680 by 1020.
 */
export default [popup('FAVORITES_POPUP', 600), popup('FAVORITES_POPUP_PWA', 560), choice];
