import {
  button,
  column,
  container,
  forever,
  full,
  on,
  par,
  repeat,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { confetti } from '../../framework/look/particles.ts';
import { halo } from '../../framework/look/parts.ts';
import { pickTotal } from '../../framework/look/pick-board.ts';
import { gameArriving } from '../../framework/look/popups.ts';
import type { Look } from '../../machine/look/parts.ts';
import { amount, mainButton, present, ribbon, shareOption } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { boxes, persons, roundScene, winScene } from './boxes.ts';

/** All of them, of which one is seen. */
const characters = (id: string, state: string, size: number): SourceNode =>
  container(
    {
      id,
      y: -40,
      size: [size, size],
      alpha: 0,
      states: Object.fromEntries(persons.map((who, i) => [`${state}_${i}`, persons.map((each) => visible(`${id}_${each}`, who === each))])),
    },
    persons.map((who) => sprite(`321/${who}`, { id: `${id}_${who}`, size: full, hidden: true })),
  );

const lift = on('lid', par(to({ y: -70, angle: 16 }, 220), [wait(90), to({ alpha: 0 }, 160)]));
const seen = (...ids: string[]) => ids.map((id) => on(id, to({ alpha: 1 })));
const dim = to({ tint: '#8a9aa4', scale: 0.88 }, 240);

const box = (item: number): SourceNode =>
  button(
    `item_${item}`,
    {
      size: [170, 142],
      touchable: false,
      states: {
        open_amount: [
          sound('coins'),
          par(lift, [wait(120), seen('value'), on('value', to({ scale: [0, 1] }, 320, 'spring'))], on('light', to({ alpha: 1 }, 200))),
        ],
        open_character: [
          sound('scatter-2'),
          par(lift, [wait(120), seen('items_box'), on('items_box', to({ y: 20 }), to({ y: 0 }, 360, 'spring'))]),
        ],
        reveal_amount: par(lift, seen('value'), dim),
        reveal_character: par(lift, seen('dimmed_characters'), dim),
      },
    },
    halo(230, '#fff6a0', { id: 'light', alpha: 0 }),
    characters('items_box', 'character', 96),
    characters('dimmed_characters', 'dimmed', 84),
    sprite('321/pot', { at: 'bottom', size: [150, 96] }),
    sprite('321/sprout', {
      id: 'lid',
      at: 'top',
      y: 4,
      size: [92, 92],
      states: { sway: [wait(item * 140), forever(to({ angle: 6 }, 700, 'linear'), to({ angle: -6 }, 700, 'linear'))] },
      state: 'sway',
    }),
    text('', 'shout', { id: 'value', y: -24, size: [166, 60], fontSize: 46, alpha: 0 }),
  );

const person = (who: string, i: number): SourceNode =>
  container(
    {
      id: `person_${i}`,
      x: (i - 1.5) * 130,
      size: [92, 92],
      states: {
        default: on(`shape_${i}`, to({ tint: '#1c3830', alpha: 0.45, x: 0, y: 0, angle: 0 })),
        found: on(`shape_${i}`, to({ tint: '#ffffff', alpha: 1, angle: 0 }, 160), to({ x: 0, y: 0 }, 160)),
        move: on(
          `shape_${i}`,
          repeat(2, to({ x: 26, y: -34, angle: 14 }, 240), to({ x: -26, y: -10, angle: -12 }, 300)),
          to({ x: 0, y: 0, angle: 0 }, 220),
        ),
      },
      state: 'default',
    },
    sprite(`321/${who}`, { id: `shape_${i}`, size: full }),
  );

const garden = (theme: string): SourceNode =>
  container(
    { states: gameArriving('ribbon', 'hedge', 'board', 'sum') },
    worldStage(theme, '#a8d890', '#fff0c0'),
    container(
      { id: 'game', margin: 12 },
      ribbon('machine_look_into_pots', { at: 'top', y: 0, size: [700, 80], upright: { y: 90 } }),
      container(
        { id: 'hedge', at: 'top', y: 94, size: [620, 92], upright: { y: 190 } },
        sprite(`${theme}/panel`, { size: full, margin: -6 }),
        persons.map(person),
      ),
      column(
        {
          id: 'board',
          y: 56,
          gap: 4,
          columns: 6,
          size: ['own', 'own'],
          scale: 1.1,
          narrow: { scale: 0.9 },
          upright: { columns: 3, y: 60, scale: 1.14 },
        },
        Array.from({ length: boxes }, (_, item) => box(item)),
      ),
      container(
        { id: 'sum', at: 'bottom', size: [700, 76], upright: { y: -60, scale: 0.94 } },
        pickTotal('machine_total_win', { at: 'left', x: -10 }),
        container(
          { at: 'right', size: [210, 72] },
          sprite('ui/panel-purple', { size: full }),
          text('machine_picks_left', 'label', { at: 'left', x: 14, size: [130, 34], fontSize: 24 }),
          text('', 'amount', { id: 'txt_picks', at: 'right', x: -16, size: [56, 48], fontSize: 40 }),
        ),
      ),
      container(
        { id: 'party', hidden: true, states: { show: [sound('big-win'), to({ visible: true }), wait(900)] } },
        confetti({ y: -200 }),
      ),
    ),
  );

export const look: Look = (theme) => ({
  scenes: {
    [roundScene]: garden(theme),
    [winScene]: present(
      theme,
      'machine_total_win',
      mainButton('btn_backToGame'),
      container(
        {
          id: 'pages',
          states: {
            small_win: visible('all', false),
            big_win: visible('all'),
          },
        },
        halo(420, '#fff6a0', { y: -70 }),
        sprite('321/bouquet', { size: [210, 210], y: -76 }),
        container(
          { id: 'all', hidden: true },
          persons.map((who, i) => sprite(`321/${who}`, { x: (i - 1.5) * 150, y: i % 3 ? -150 : -50, size: [92, 92], angle: i * 8 - 12 })),
        ),
      ),
      amount({ at: 'bottom', y: -50, size: [520, 96] }, 66),
      shareOption,
    ),
  },
});
