/*
 * Lays out the club's tab in the lobby, the cards in it, its hints and the panel that tells what
 * the club adds. Small builders make the shared shapes, and the exported list gives each finished
 * layout the path by which it is loaded. The ids and state names are the contract with the code
 * that fills the layouts, so a renamed one has to change there too. Positions along the progress
 * bar are derived from `safePointShare`, which keeps the buoy where the rule puts the safe point.
 */
import {
  button,
  container,
  full,
  holder,
  list,
  looks,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { tip } from '../../../framework/look/controls.ts';
import { floating, glint, halo, progressBar, rays } from '../../../framework/look/parts.ts';
import { card, golden, type Theme, well } from '../../../framework/look/theme.ts';
import { crest } from './crest.look.ts';
import { classes, harbourClub, safePointShare } from './theme.ts';

const part = (name: string, root: SourceNode) => scene(`ClubV2/${name}.object`, root);
/**
 * One caption for each class, keyed by the class's name with `Txt` after it; `txtContainer` takes
 * them as its looks, so one is picked by that key.
 */
const names = Object.fromEntries(
  classes.map((name) => [`${name}Txt`, text(`club_class_${name}`, 'label', { size: full, align: 'left', fontSize: 23 })]),
);

/**
 * Half of its width of 44 hangs over the right edge of its container, which ends at the safe
 * point, so the buoy's middle sits on that spot of the bar.
 */
const safePoint = button(
  'safePointBtn',
  { at: 'right', x: 22, size: [44, 48] },
  looks(
    { id: 'safePoint', size: full },
    {
      ahead: sprite('ClubV2/Tab/buoy', { size: full, stretch: 'fit' }),
      reached: sprite('ClubV2/Tab/buoy-reached', { size: full, stretch: 'fit' }),
    },
  ),
);

/**
 * Where the progress text may start: the bar's left edge at 106, the way to the safe point on a
 * bar 236 wide, then 24 to clear half the buoy and 2 more. A share of 0.5 would give 106 + 118 +
 * 24 = 248.
 */
const besideBuoy = 106 + Math.round(236 * safePointShare) + 24;

/**
 * The 106 and 236 of the bar come back in the buoy's container, in `besideBuoy` and in the text's
 * `alone` state, so they must change together. `alone` shifts the text from the stretch right of
 * the buoy to the middle of the whole bar: with `besideBuoy` at 248, by 224 - 293 = -69. The
 * buoy's container lies over the arena button and takes no touches itself, so that presses beside
 * the buoy still reach the button. Two cards of 196 and the gap of 8 fill the width of 400
 * exactly.
 */
const tab = container(
  { size: [400, 262] },
  button(
    'arenaBtn',
    { at: 'top', size: ['100%', 104] },
    card(harbourClub, { edge: 'gold' }),
    crest({ id: 'classesContainer', at: 'left', x: 6, size: [92, 92] }),
    looks({ id: 'txtContainer', at: 'top left', x: 106, y: 15, size: [280, 30] }, names),
    progressBar('tabProgress', { at: 'bottom left', x: 106, y: -12, size: [236, 30], colour: 'gold' }),
    text('', 'label-small', {
      id: 'tabProgressTxt',
      at: 'bottom left',
      x: besideBuoy,
      y: -15,
      size: [338 - besideBuoy, 24],
      states: { besideBuoy: to({ x: 0 }), alone: to({ x: 106 + 236 / 2 - (besideBuoy + 338) / 2 }) },
    }),
    holder('finalPrizeIcon', { at: 'bottom right', x: -6, y: -6, size: [54, 54] }),
  ),
  container({ at: 'top left', x: 106, y: 48, size: [Math.round(236 * safePointShare), 48], acceptTouch: false }, safePoint),
  list('tabItems', { at: 'bottom', size: ['100%', 152], flow: 'right', gap: 8, rowLength: 196, centersFew: true }),
  container(
    {
      id: 'tooltipContainer',
      at: 'top',
      y: 98,
      size: [360, 'own'],
      alpha: 0,
      touchable: false,
      states: { ShowTooltip: to({ alpha: 1, scale: [0.8, 1] }, 220, 'spring'), HideTooltip: to({ alpha: 0 }, 160) },
    },
    tip(harbourClub, { width: 360 }, text('club_safe_point', 'body', { size: ['100%', 'own'], wrap: true })),
  ),
);

/**
 * `iconY` moves icon and amount together: the card with a timer passes 6 and the one without
 * passes 16, which leaves the first some room at the bottom. What is passed as `more` comes last,
 * over the rest.
 */
const item = (theme: Theme, title: string, iconY: number, ...more: SourceNode[]) =>
  button(
    'itemBtn',
    { size: [196, 152] },
    card(theme, { edge: 'gold' }),
    text(title, 'label-small', { at: 'top', y: 14, size: ['86%', 32], fontSize: 27 }),
    holder('itemIcon', { at: 'left', x: 10, y: iconY, size: [66, 66] }),
    text('', 'label', { id: 'itemAmountTxt', at: 'right', x: -10, y: iconY, size: [110, 44], fontSize: 33 }),
    more,
  );

/**
 * Extras are laid in the crest's own box, so their positions count from the crest and not from the
 * whole row. The side banner puts its clock there.
 */
const hint = (...onCrest: SourceNode[]) =>
  row(
    { size: ['own', 'own'], gap: 12 },
    container({ size: [70, 70] }, crest({ id: 'classesContainer', size: full }), onCrest),
    text('', 'body', { id: 'hintTxt', size: [250, 78], wrap: true }),
  );

/**
 * The holder's margins set how near the panel may come to the edges, with more room at the top
 * when the screen is upright. The panel itself carries the `show` and `hide` states, so it moves
 * within that frame.
 */
const touchPoint = container(
  { id: 'touchPoint', size: full },
  container(
    { id: 'panelHolder', margin: [30, 64, 30, 24], upright: { margin: [30, 136, 30, 16] } },
    container(
      {
        id: 'panel',
        size: [480, 164],
        states: { show: to({ scale: [0.5, 1], alpha: [0, 1] }, 320, 'spring'), hide: to({ scale: 0.8, alpha: 0 }, 180, 'in') },
      },
      rays(420, harbourClub.glow, { alpha: 0.3, x: -170 }),
      card(harbourClub, { edge: 'gold' }),
      crest({ id: 'classesContainer', at: 'left', x: -34, size: [170, 170], ...floating(4) }),
      text('', 'body', { id: 'touchPointTxt', at: 'top right', x: -30, y: 12, size: [290, 78], wrap: true, fontSize: 30 }),
      text('', 'amount', { id: 'benefitTxt', at: 'bottom right', x: -70, y: -10, size: [200, 62], fontSize: 54 }),
      holder('finalPrizeIcon', { at: 'bottom right', x: -6, y: -8, size: [72, 72] }),
      glint(54, { at: 'top right', x: 14, y: -14 }, 2200),
    ),
  ),
);

/**
 * Cards for `tabItems` keep to an outer width of 196, the list's `rowLength`. The invitation does
 * so too, though its button is 396 wide: the button reaches 100 past its slot on either side,
 * which fits the tab when that card stands alone in the middle.
 */
export default [
  part('Tab/sceneTab', tab),
  part(
    'Tab/sceneCashback',
    item(golden, 'club_collect_now', 6, text('', 'label-small', { id: 'itemTimerTxt', at: 'bottom', y: -10, size: ['90%', 26] })),
  ),
  part('Tab/sceneTomorrowCashback', item({ ...harbourClub, light: '#1c7cc0', dark: '#0c2460' }, 'club_tomorrow', 16)),
  part(
    'Tab/sceneLockCashback',
    button(
      'itemBtn',
      { size: [196, 152] },
      well({ size: full }),
      holder('lockCashbackContent', { at: 'top', y: 12, size: [82, 76] }),
      text('club_join_for_cashback', 'caption', { at: 'bottom', y: -8, size: ['92%', 52], wrap: true }),
    ),
  ),
  // The same as wide as the card, where nothing stands beside it.
  part(
    'Tab/sceneInvitation',
    container(
      { size: [196, 152] },
      button(
        'itemBtn',
        { size: [396, 152] },
        card({ ...harbourClub, light: '#1c7cc0', dark: '#0c2460' }, { edge: 'gold' }),
        holder('lockCashbackContent', { at: 'left', x: 18, size: [124, 116] }),
        text('club_join_for_cashback', 'body', { at: 'right', x: -18, size: [218, 110], wrap: true, fontSize: 30 }),
      ),
    ),
  ),
  part(
    'Tab/sceneLock',
    container(
      { size: full },
      halo(110, harbourClub.glow, { alpha: 0.5 }),
      sprite('ClubV2/Tab/single_cashback_level_0', { size: full, stretch: 'fit' }),
      sprite('ui/lock', { id: 'lockIcon', at: 'bottom right', size: [40, 40] }),
    ),
  ),
  part('Tab/Tooltip/sceneHint', hint()),
  part('SideBanner/sceneSideBanner', hint(sprite('ui/clock', { at: 'bottom right', x: 8, y: 4, size: [44, 44] }))),
  part('TouchPoint/sceneTouchPoint', touchPoint),
];
