import {
  column,
  container,
  full,
  looks,
  on,
  par,
  repeat,
  row,
  scene,
  type SourceNode,
  speaker,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { halo, rays } from '../../../framework/look/parts.ts';
import { card, type Theme } from '../../../framework/look/theme.ts';
import { range } from '../../../runtime/numbers.ts';
import { opening, worldWith } from '../../look/parts.ts';
import { gameButtons, shade } from '../look.ts';
import { columnCount, placeOf, positions, rowCount, symbolTypes, type Team } from './model.ts';

const colours: Readonly<Record<Team, Theme>> = {
  RED: { light: '#ff5a4a', dark: '#8c1030', accent: '#ffbe1c', glow: '#ffd0a0' },
  BLUE: { light: '#3c9cff', dark: '#10308c', accent: '#ffbe1c', glow: '#c0e8ff' },
};
const [width, height] = [96, 92];
/** Upright there are only four cells side by side. */
const uprightWidth = 172;

/** The grounds lie below all symbols, so that one can turn while its team changes. */
const ground = (position: number): SourceNode =>
  looks(
    { id: `reel_${position}`, size: [width - 4, height - 4], upright: { size: [uprightWidth - 4, height - 4] } },
    { red: card(colours.RED), blue: card(colours.BLUE) },
  );

const cell = (columnId: number): SourceNode =>
  container(
    {
      id: `pos_${columnId}`,
      size: [width - 4, height - 4],
      upright: { size: [uprightWidth - 4, height - 4] },
      states: {
        default: to({ scale: 1, alpha: 1, y: 0 }),
        anim: [repeat(8, to({ y: [-26, 26], alpha: [0.3, 0.9] }, 130, 'linear')), to({ y: [-14, 0], alpha: 1 }, 180, 'spring')],
        shine: [
          on('light', to({ alpha: [0, 0.9] }, 140)),
          to({ scale: [1, 1.25] }, 160, 'spring'),
          par(to({ scale: 1 }, 160), on('light', to({ alpha: 0 }, 200))),
        ],
        hit: [to({ angle: -14 }, 70), to({ angle: 14 }, 90), to({ angle: 0, scale: [1.3, 1] }, 200, 'spring')],
      },
    },
    halo(150, '#ffe46a', { id: 'light', alpha: 0 }),
    container(
      { id: 'holder_0' },
      looks(
        { id: 'icon' },
        Object.fromEntries(
          symbolTypes.map((type) => [
            type,
            type === 'MULTIPLIER'
              ? container({}, card({ ...colours.BLUE, light: '#8a44e8', dark: '#2a1068' }, { margin: 6, edge: 'gold' }))
              : container({}, sprite(`TeamGrid/${type}`, type === 'COIN' ? { size: [48, 48], y: -17 } : { size: [58, 58] })),
          ]),
        ),
      ),
      text('', 'number', { id: 'value_txt', at: 'bottom', y: -2, size: [80, 36], fontSize: 32 }),
      text('', 'number', { id: 'multiplier_txt', size: [76, 56], fontSize: 42 }),
    ),
  );

const [xOf, yOf] = [
  (i: number, count: number, cellWidth = width) => (i - (count - 1) / 2) * cellWidth,
  (i: number, count: number) => (i - (count - 1) / 2) * height,
];
/** Upright its rows become columns: four wide cells side by side are easier to read than ten small ones. */
const board = container(
  {
    id: 'board',
    size: [columnCount * width, rowCount * height],
    y: 6,
    fit: 0.98,
    upright: { size: [rowCount * uprightWidth, columnCount * height], y: 0, scale: 1.4, fit: 0.7 },
  },
  container(
    { size: full },
    range(positions).map((p) => {
      const { row: r, column: c } = placeOf(p);
      const { upright, ...one } = ground(p);
      const there = { ...upright, x: xOf(r, rowCount, uprightWidth), y: yOf(c, columnCount) };
      return { ...one, x: xOf(c, columnCount), y: yOf(r, rowCount), upright: there };
    }),
  ),
  range(rowCount).map((r) =>
    container(
      {
        id: `row_${r}`,
        size: [columnCount * width, height],
        y: yOf(r, rowCount),
        upright: { size: [uprightWidth, columnCount * height], x: xOf(r, rowCount, uprightWidth), y: 0 },
      },
      range(columnCount).map((c) => {
        const { upright, ...one } = cell(c);
        return { ...one, x: xOf(c, columnCount), upright: { ...upright, x: 0, y: yOf(c, columnCount) } };
      }),
    ),
  ),
);

const score = (team: Team, at: 'top left' | 'top right'): SourceNode =>
  container(
    { at, x: at === 'top left' ? 20 : -20, y: 34, size: [250, 100], upright: { y: 130 } },
    card(colours[team], { edge: 'gold' }),
    sprite(`TeamGrid/${team}`, { at: at === 'top left' ? 'left' : 'right', x: at === 'top left' ? -18 : 18, size: [120, 120] }),
    text('', 'amount', {
      id: `total_${team}`,
      at: at === 'top left' ? 'right' : 'left',
      x: at === 'top left' ? -14 : 14,
      size: [130, 56],
      fontSize: 46,
    }),
  );

const effects = { reel_spin_sound: 'spin', reel_stop_sound: 'stop', attack_sound: 'attack', upgrade_sound: 'upgrade' };

const game = (inRoom: boolean): SourceNode =>
  container(
    { id: 'game', states: { ...opening('board', 'scores'), hide: to({ alpha: 0 }, 260, 'in') } },
    worldWith('bg_sound', 'TeamGrid'),
    Object.entries(effects).map(([id, media]) => speaker(id, `TeamGrid/${media}`)),
    shade('#10083c', { alpha: 0.3 }),
    container(
      { safe: true },
      container({ id: 'scores' }, score('RED', 'top left'), score('BLUE', 'top right')),
      column(
        { at: 'top', size: [520, 'own'], y: -8, narrow: { size: [314, 'own'] }, upright: { y: 24, size: [520, 'own'] } },
        text('grid_title', 'title', { size: ['100%', 56], fontSize: 46 }),
        container(
          { size: [230, 38] },
          sprite('ui/field', { size: full }), // the moon shines there
          text('', 'label', { id: 'rounds_txt', size: full, margin: [12, 2, 12, 4], fontSize: 25 }),
        ),
      ),
      container({ upright: { margin: [0, 246, 0, inRoom ? 70 : 200] } }, board),
      inRoom && text('grid_watching', 'label', { at: 'bottom', y: -14, size: [520, 36], fontSize: 24 }),
      row(
        { at: 'bottom', y: -6, gap: 18, size: ['own', 80], upright: { y: -120 } },
        looks(
          { id: 'own_team', size: [300, 44] },
          {
            none: container({}),
            RED: text('grid_red', 'label', { size: full, fontSize: 27 }),
            BLUE: text('grid_blue', 'label', { size: full, fontSize: 27 }),
          },
        ),
        captionButton('btn_cheer', 'grid_cheer', {
          size: [260, 80],
          fontSize: 34,
          states: { pressed: to({ scale: [0.9, 1] }, 220, 'spring') },
        }),
      ),
      row({ at: 'bottom right', gap: 10, size: ['own', 56] }, gameButtons(inRoom)),
    ),
    container(
      {
        id: 'final',
        hidden: true,
        states: { show: [to({ visible: true, alpha: [0, 1] }, 200), on('finalPage', to({ scale: [0.4, 1] }, 460, 'spring'))] },
      },
      shade('#0a0220', { alpha: 0.8 }),
      rays(1600, '#ffe46a', { alpha: 0.5 }),
      coinShower(8),
      container(
        { id: 'finalPage', size: [680, 560], fit: 0.95 },
        looks(
          { id: 'winner', at: 'top', size: [260, 260] },
          { RED: sprite('TeamGrid/RED', { size: full }), BLUE: sprite('TeamGrid/BLUE', { size: full }) },
        ),
        text('grid_won', 'shout', { y: 50, size: ['100%', 100], fontSize: 66 }),
        text('', 'amount', { id: 'final_txt', at: 'bottom', size: ['100%', 130], fontSize: 108 }),
      ),
    ),
  );

export default [scene('TeamGrid/scene@.object', game(false)), scene('TeamGrid/sceneRoom@.object', game(true))];
