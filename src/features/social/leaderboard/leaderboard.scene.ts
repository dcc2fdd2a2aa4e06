import { button, clip, column, container, forever, full, list, row, scene, sprite, text, to } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { tabs, tip } from '../../../framework/look/controls.ts';
import { card, golden, type Theme, themes } from '../../../framework/look/theme.ts';
import { rankCard, rankRow } from '../../../framework/look/tiles.ts';

const iconSize = [140, 172] as const;
const [, iconHeight] = iconSize;

const icon = (theme: Theme) =>
  container(
    { id: 'rtMode', size: iconSize },
    button(
      'IconBtn',
      { size: full },
      rankCard(
        theme,
        'ui/coin',
        { id: 'iconContent', size: full },
        text('leaders_invite', 'label', { id: 'friendToInviteTxt', at: 'bottom', y: -12, size: [124, 54], fontSize: 23, wrap: true }),
      ),
    ),
    button(
      'giftBtn',
      { at: 'top right', x: 6, y: -6, size: [52, 52] },
      sprite('ui/round-green', { size: full }),
      sprite('ui/gift', { size: [34, 34] }),
    ),
  );

/** For names that are too long for their card. */
const details = tip(themes.royal, { width: 520 }, rankRow(themes.royal), text('', 'body', { id: 'levelTxt', size: ['100%', 30] }));

/** Four faceless players run through it like symbols. */
const loadingReel = clip(
  { size: iconSize },
  column(
    {
      at: 'top',
      size: [iconSize[0], 4 * iconHeight],
      states: { spin: forever(to({ y: [-3 * iconHeight, 0] }, 700, 'linear')) },
      state: 'spin',
      alpha: 0.6,
    },
    Array.from({ length: 4 }, () => card(themes.night, { size: iconSize }, sprite('ui/avatar', { size: [92, 92] }))),
  ),
);

/** Clear of the tabs that stand on the lower bar. */
const strip = { at: 'bottom', y: -10, size: ['100%', iconHeight] } as const;

const panel = container(
  { id: 'scoreboard' },
  sprite('Scoreboard/trophy', { at: 'top left', y: -34, size: [84, 84], angle: -8 }),
  tabs(
    themes.royal,
    [
      { id: 'leaders', caption: 'leaders_top' },
      { id: 'friends', caption: 'leaders_friends' },
    ],
    { at: 'top left', x: 92, y: -2, size: [360, 44] }, // a player's details hide them wholly
  ),
  text('leaders_title', 'caption', {
    at: 'top left',
    x: 536,
    y: 9,
    size: [280, 28],
    fontSize: 22,
    align: 'left',
    narrow: { x: 472 },
    upright: { gone: true },
  }),
  captionButton('connectBtn', 'leaders_connect', { colour: 'blue', at: 'top right', y: -2, size: [190, 50], fontSize: 23 }),
  card(
    themes.night,
    { id: 'closeMessage', at: 'top right', y: -68, size: [290, 44], narrow: { at: 'top' }, upright: { at: 'top' } },
    text('leaders_close', 'caption', { size: [260, 28] }),
  ),
  list('icons', { ...strip, flow: 'right' }),
  clip(strip, row({ id: 'loadingReels', size: ['own', '100%'] })),
  text('leaders_failed', 'body', { id: 'failureTxt', ...strip, hidden: true }),
);

export default [
  scene('Scoreboard/scene@.object', panel),
  scene('Scoreboard/icon.object', icon(themes.royal)),
  scene('Scoreboard/iconAlt.object', icon(golden)),
  scene('Scoreboard/separator.object', container({ size: [14, iconHeight] })),
  scene('Scoreboard/loadingReel.object', loadingReel),
  scene('Scoreboard/details.object', details),
];
