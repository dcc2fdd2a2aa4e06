import { button, column, container, full, raise, scene, sound, sprite, text, to } from '../../engine/scenes/source.ts';
import { arena } from '../../framework/look/arena.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { floating } from '../../framework/look/parts.ts';
import type { Theme } from '../../framework/look/theme.ts';
import { rewardTile } from '../../framework/look/tiles.ts';

/** Raspberry cream. */
const theme: Theme = { light: '#f4688c', dark: '#7a1450', accent: '#14a8c8', glow: '#fff0d0' };

const calendar = arena(
  { theme, title: 'dailyTreat_title', hero: 'my_daily_treat/cake', info: false },
  sprite('my_daily_treat/lollipop', {
    at: 'bottom left',
    x: -190,
    size: [120, 120],
    angle: -14,
    upright: { gone: true },
    narrow: { gone: true },
    ...floating(5),
  }),
  sprite('my_daily_treat/doughnut', {
    at: 'bottom left',
    x: -306,
    y: -50,
    size: [110, 110],
    upright: { gone: true },
    narrow: { gone: true },
    ...floating(4),
  }),
  container(
    {
      id: 'weekIndicator',
      at: 'top',
      y: 6,
      size: [300, 50],
      states: {
        default: to({ scale: 1 }),
        next: [sound('win-1'), to({ scaleX: 0 }, 160, 'in'), raise('changeCounter'), to({ scaleX: 1 }, 320, 'spring')],
      },
    },
    sprite('ui/field', { size: full }),
    text('', 'label', { id: 'weekTxt', size: full, margin: [16, 2, 16, 4], fontSize: 28 }),
  ),
  // Sweets lie where a week leaves places over.
  container(
    {
      id: 'calendar',
      y: -15,
      size: [630, 374],
      upright: { size: [470, 566], y: -4 },
      states: {
        default: to({ alpha: 1 }),
        left: [to({ alpha: 0 }, 200, 'in'), raise('animationFinished')],
        next: to({ alpha: 1 }, 280),
      },
    },
    sprite('my_daily_treat/candy', { at: 'bottom right', x: -18, y: -20, size: [112, 112], ...floating(4) }),
    sprite('my_daily_treat/lollipop', { at: 'bottom', y: -10, size: [130, 130], gone: true, upright: { gone: false }, ...floating(5) }),
    column({ id: 'bonuses', at: 'top left', gap: 10, columns: 4, size: ['own', 'own'], upright: { columns: 3 } }),
  ),
  container(
    { at: 'bottom', size: ['100%', 70] },
    captionButton('collectTreatBtn', 'kit_collect', { size: [280, 70] }),
    text('', 'title', { id: 'nextTreatTxt', size: full, fontSize: 30 }),
  ),
);

const treat = container(
  { size: [150, 182], narrow: { scale: 1 } },
  text('', 'label-small', { id: 'dayTxt', at: 'top', size: [140, 30], fontSize: 23 }),
  button('treatBtn', { at: 'bottom', size: [146, 148] }, rewardTile(theme, { size: [146, 148] })),
);

export default [
  scene('Popups/MyDailyTreat/sceneCalendarMyDailyTreat@.object', calendar),
  scene('Popups/MyDailyTreat/sceneTreat.object', treat),
];
