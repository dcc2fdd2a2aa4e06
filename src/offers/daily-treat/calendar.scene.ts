/*
 * Lays out the calendar of daily treats and the two kinds of tiles that are put into it: a small
 * one for the ordinary days and a large one for the last. The calendar itself has just empty
 * holders for them, along with the week's label, the timer, the collect button and the line about
 * the next treat. Its animations raise events halfway, at which calendar.ts changes the contents
 * while they can't be seen.
 */
import {
  button,
  column,
  container,
  full,
  holder,
  type Look,
  raise,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
} from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { timerChip } from '../../framework/look/controls.ts';
import { floating, glint, rays } from '../../framework/look/parts.ts';
import { present } from '../../framework/look/popups.ts';
import { card, type Theme, themes } from '../../framework/look/theme.ts';
import { rewardTile } from '../../framework/look/tiles.ts';

/** Raspberry cream, and blueberries for what is still to come. */
const cream: Theme = { light: '#ff8ac0', dark: '#c81a6a', accent: '#14a8c8', glow: '#fff0d0' };
const berries: Theme = { ...themes.house, light: '#9a5cf4', dark: '#4a1c9c' };

/**
 * The small tile and the gap, from which the measures below are derived. Three columns, three gaps
 * and the large tile make 3 * 190 + 3 * 12 + 306 = 912, which has to fit into the popup's 1000.
 */
const [width, height, gap] = [190, 188, 12];
/**
 * As high as two rows of small tiles with their gap, 2 * 188 + 12 = 388, so that both end on one
 * line.
 */
const grand = [306, 2 * height + gap] as const;
/**
 * Upright, the large tile lies below the small ones and is as wide as their three columns: 594.
 */
const tallGrand = [3 * width + 2 * gap, 320] as const;

const cake = (look: Look): SourceNode =>
  container({ size: [128, 128], ...look }, sprite('my_daily_treat/cake', { size: full, angle: 8, ...floating(5) }));

/**
 * The week's label is folded to no width when changeCounter is raised, and the tiles have faded
 * out when animationFinished is, so the order of these steps hides the change. The collect button
 * and the next treat share one place at the bottom, and calendar.ts shows at most one of them.
 */
const calendar = present(
  { size: [1000, 580], tall: [668, 918], y: 10, title: 'dailyTreat_title', ground: 'teal', close: 'closeBtn' },
  container(
    {
      id: 'weekIndicator',
      at: 'top left',
      x: 6,
      upright: { y: 12 }, // clear of the ribbon's tails
      size: [280, 46],
      states: {
        default: to({ scale: 1 }),
        next: [sound('win-1'), to({ scaleX: 0 }, 160, 'in'), raise('changeCounter'), to({ scaleX: 1 }, 320, 'spring')],
      },
    },
    sprite('ui/field', { size: full }),
    text('', 'label', { id: 'weekTxt', size: full, margin: [16, 2, 16, 4], fontSize: 26 }),
  ),
  timerChip({ at: 'top right', x: -6, upright: { y: 12 } }),
  cake({ at: 'top left', x: -78, y: -104, upright: { x: -40, y: -158 } }), // on the corner of the frame
  container(
    {
      id: 'calendar',
      at: 'top',
      y: 56,
      size: [3 * width + 3 * gap + grand[0], grand[1]],
      upright: { y: 70, size: [tallGrand[0], grand[1] + gap + tallGrand[1]] },
      states: {
        default: to({ alpha: 1 }),
        left: [to({ alpha: 0 }, 200, 'in'), raise('animationFinished')],
        next: to({ alpha: 1 }, 280),
      },
    },
    column({ id: 'bonuses', at: 'top left', gap, columns: 3, size: ['own', 'own'] }),
    holder('grandTreat', { at: 'bottom right', size: grand, upright: { size: tallGrand } }),
  ),
  // Half on the frame, so that nothing else is as near to the thumb.
  container(
    { at: 'bottom', y: 66, size: ['100%', 84] },
    captionButton('collectTreatBtn', 'kit_collect', { size: [296, 84] }),
    container(
      { id: 'nextTreat', size: [600, 58] },
      card(berries, { edge: 'gold' }), // nothing of the frame shows through
      text('', 'label', { id: 'nextTreatTxt', size: full, margin: [20, 2, 20, 4], fontSize: 27 }),
    ),
  ),
);

/**
 * Both kinds of tile use the ids treatBtn and dayTxt, since calendar.ts reads them with the same
 * set of parts.
 */
const treat = button(
  'treatBtn',
  { size: [width, height] },
  rewardTile(berries, { size: [width, height], head: 34 }),
  text('', 'label', { id: 'dayTxt', at: 'top', y: 9, size: [width - 24, 32], fontSize: 26 }),
);

/** The last day of a week is what all the others lead to. */
const grandTreat = button(
  'treatBtn',
  { size: full },
  rewardTile(cream, { size: grand, head: 62, upright: { size: tallGrand } }),
  rays(280, '#fff0d0', { alpha: 0.3 }),
  text('', 'title', { id: 'dayTxt', at: 'top', y: 14, size: ['88%', 52], fontSize: 44 }),
  glint(70, { x: 70, y: -40 }, 2300),
);

/**
 * Calendar.ts asks for the scenes by exactly these names.
 */
export default [
  scene('Popups/MyDailyTreat/sceneCalendarMyDailyTreat@.object', calendar),
  scene('Popups/MyDailyTreat/sceneTreat.object', treat),
  scene('Popups/MyDailyTreat/sceneGrandTreat.object', grandTreat),
];
