/*
 * Lays out two scenes as plain data: the popup in which the player votes for a promotion, and the
 * card for one choice. The popup's phase container switches between the voting page and the thanks
 * page, and starts with the vote. Both pages lie in the same frame, while the ribbon, the info
 * button and the close button stand outside the phase and so belong to both. Values under upright
 * replace the ordinary ones when the screen is held upright. The ids are what other code finds the
 * nodes by.
 */
import {
  button,
  clip,
  column,
  container,
  full,
  holder,
  list,
  on,
  par,
  scene,
  sprite,
  text,
  to,
  visible,
} from '../../engine/scenes/source.ts';
import { themedRibbon } from '../../framework/look/arena.ts';
import { captionButton, closeButton, roundButton } from '../../framework/look/buttons.ts';
import { showingOnly, timerChip } from '../../framework/look/controls.ts';
import { owl } from '../../framework/look/owl.ts';
import { field, glint, halo, sideBar } from '../../framework/look/parts.ts';
import { arriving } from '../../framework/look/popups.ts';
import { card } from '../../framework/look/theme.ts';
import { tick } from '../../framework/look/tiles.ts';

/** The square on the day of the vote. */
const theme = { light: '#2f9cf0', dark: '#123a8c', accent: '#f0405c', glow: '#fff4b0' };
/**
 * Cream for the cards of the choices. Their captions use the dark text styles, so a darker ground
 * here would need other styles there as well.
 */
const poster = { light: '#fff6e0', dark: '#f4c078', accent: '#ff3a58', glow: '#ffffff' };

/**
 * The list's measures follow from the card of 220 by 318. Lying, four cards with three gaps of 16
 * and a padding of 8 at both ends make 4 * 220 + 3 * 16 + 16 = 944. Upright, two columns are 2 *
 * 220 + 16 = 456 wide, and two rows with their padding 2 * 318 + 16 + 16 = 668 high, before the
 * scale of 1.26. A change to the card's size or to the gap has to be carried over. The arrows and
 * the badge for more promotions are gone when upright, where the side bar appears instead.
 */
const poll = container(
  { size: [1080, 600], y: 14, fit: 0.94, upright: { size: [660, 1300] }, states: arriving('ribbon', 'vote') },
  container(
    { id: 'phase', size: full, state: 'vote', states: showingOnly({ vote: ['vote'], thanks: ['thanks'] }) },
    sprite('kit/ground', { size: full, tint: theme.dark }),
    clip({ margin: 7 }, holder('backgroundHolder')),
    sprite('kit/frame', { size: full }),
    container(
      { id: 'vote', size: full },
      field({ at: 'top', y: 48, size: [600, 46] }, text('', 'label', { id: 'ruleTxt', size: full, margin: [20, 4, 20, 6], fontSize: 28 })),
      list('choicesList', {
        flow: 'right',
        at: 'top',
        y: 104,
        size: [944, 330],
        gap: 16,
        padding: 8,
        snap: 'edge',
        upright: { flow: 'down', columns: 2, size: [456, 668], scale: 1.26 },
      }),
      sideBar('choicesList', {
        track: 'ui/progress-track',
        gone: true,
        upright: { gone: false, at: 'top right', x: -18, y: 130, size: [8, 790] },
      }),
      roundButton('leftBtn', 'arrow-left', { colour: 'blue', at: 'left', x: 8, y: -30, size: 60, upright: { gone: true } }),
      roundButton('rightBtn', 'arrow-right', { colour: 'blue', at: 'right', x: -8, y: -30, size: 60, upright: { gone: true } }),
      container(
        { id: 'morePromotions', at: 'top right', x: -24, y: 66, size: [150, 34], upright: { gone: true } },
        sprite('ui/badge-red', { size: full }),
        text('choosePromo_more', 'label-small', { size: full, margin: [10, 2, 10, 4] }),
      ),
      timerChip({ at: 'bottom left', x: 34, y: -40, upright: { at: 'bottom', x: 0, y: -284 } }),
      captionButton('okBtn', 'choosePromo_vote', { at: 'bottom', y: -28, size: [300, 86], upright: { y: -40 } }),
      button(
        'mascotBtn',
        { at: 'bottom right', x: -26, y: -20, size: [270, 104], upright: { at: 'bottom', x: 0, y: -160 } },
        card({ ...theme, light: '#a858f0', dark: '#4c1498' }, { edge: 'gold', size: full, margin: [30, 14, 0, 0] }),
        owl({ at: 'left', x: -16, size: [110, 110], fit: 1 }),
        text('choosePromo_mascot', 'label', { size: full, margin: [106, 22, 14, 10], wrap: true, fontSize: 23 }),
      ),
    ),
    container(
      { id: 'thanks', size: full, hidden: true },
      container(
        { id: 'urn', y: -50, size: [280, 280], upright: { y: 80, scale: 1.25 } }, // stands on the sign
        halo(560, theme.glow, { y: 30 }),
        sprite('ChoosePromo/urn', { size: full }),
        glint(90, { x: 90, y: -80 }, 2600),
      ),
      card(
        theme,
        { y: 122, size: [680, 84], upright: { y: 306, size: [580, 124] }, edge: 'gold' },
        text('choosePromo_thanks', 'title', { size: full, margin: [24, 10, 24, 12], wrap: true, fontSize: 36 }),
      ),
      captionButton('doneBtn', 'OK', { at: 'bottom', y: -28, size: [260, 84] }),
    ),
  ),
  themedRibbon(theme, 'choosePromo_title', { at: 'top', y: -46, size: [680, 88], upright: { size: [560, 88] } }),
  roundButton('infoBtn', 'info', { colour: 'blue', at: 'top left', x: -16, y: -16, size: 62 }),
  closeButton(),
);

/**
 * The button keeps its size while the container within it grows to 1.03, so a checked card doesn't
 * push its neighbours in the list. On checked, the tick springs from half its size as the card
 * grows; on free, it is hidden before the card shrinks back. The column's height is the sum of its
 * parts: 58 + 12 + 54 = 124.
 */
const choice = button(
  'choiceBtn',
  { size: [220, 318] },
  container(
    {
      id: 'choice',
      size: full,
      margin: [10, 12, 10, 6],
      state: 'free',
      states: {
        free: [visible('chosen', false), to({ scale: 1 }, 140)],
        checked: par(on('chosen', to({ visible: true }), to({ scale: [0.5, 1] }, 240, 'spring')), to({ scale: 1.03 }, 200, 'spring')),
      },
    },
    card(poster, { edge: 'gold', size: full }),
    halo(230, '#ffffff', { at: 'top', y: 0 }),
    holder('choicePicture', { at: 'top', y: 18, size: [150, 146] }),
    column(
      { at: 'bottom', y: -14, size: ['88%', 124], gap: 12 },
      text('', 'caption-dark', { id: 'choiceTxt', size: ['100%', 58], wrap: true, fontSize: 27 }),
      text('', 'body-dark', { id: 'choiceLineTxt', size: ['100%', 54], wrap: true }),
    ),
    container({ id: 'chosen', at: 'top right', x: 10, y: -10, size: [64, 64], hidden: true }, tick(64)),
  ),
);

/**
 * The choice is a scene of its own and not a part of the poll, whose choicesList is declared
 * without any cards.
 */
export default [scene('ChoosePromo/sceneChoosePromo@.object', poll), scene('ChoosePromo/sceneChoice.object', choice)];
