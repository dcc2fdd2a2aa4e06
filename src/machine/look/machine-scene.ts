import {
  button,
  type Child,
  column,
  container,
  forever,
  full,
  holder,
  looks,
  type Look,
  on,
  row,
  scene,
  type SceneSource,
  type SourceNode,
  sprite,
  text,
  to,
} from '../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../framework/look/buttons.ts';
import { rays } from '../../framework/look/parts.ts';
import { bulbs } from '../../framework/look/popups.ts';
import { type Field, fieldsOf, type Machine } from '../machine.ts';
import { gap } from '../view/reels-view.ts';
import { autoMenu } from './auto-menu.ts';
import { type Around, aroundOf, captioned } from './parts.ts';

/** Units that all reels of a field share, however many there are: on a lying and on an upright screen. */
const area = { lying: [782, 414], upright: [652, 420] } as const;
const rim = 15; // from the reels to the bulbs on their frame

/** A field of reels. The machine's view puts symbols into `reels`, and what lies over them into `above`. */
const reelField = ({ reels }: Field, index: number, theme: string): SourceNode => {
  const columns = (part: (reel: number) => SourceNode) =>
    row(
      { gap, size: full },
      Array.from({ length: reels }, (_, reel) => part(reel)),
    );
  const whole = { size: [`${100 / reels}%`, '100%'] } as const;
  return container(
    {
      id: `field_${index}`,
      states: [
        { bright: on('turning', to({ tint: '#ffffff' }, 160)), dim: on('turning', to({ tint: '#8a8494' }, 250)) },
        { open: [to({ scale: 1.06 }, 160), to({ scale: 1 }, 260, 'spring')] },
      ],
      state: 'bright',
    },
    container(
      { id: 'turning' },
      columns(() => sprite(`${theme}/reel`, whole)),
      container({ id: 'reels' }),
      columns(() => sprite(`${theme}/reel-shade`, whole)),
    ),
    columns((reel) =>
      sprite('ui/reel-light', {
        id: `light_${reel}`,
        ...whole,
        alpha: 0,
        states: { on: [to({ alpha: 1 }, 180), forever(to({ alpha: 0.6 }, 220), to({ alpha: 1 }, 220))], off: to({ alpha: 0 }, 160) },
      }),
    ),
    container({ id: 'above' }),
  );
};

/** Several fields share the frame: regular spins show the first one, free spins all that turn in them, side by side. */
const fieldsIn = (fields: readonly Field[], theme: string): SourceNode => {
  const arranged = (shown: readonly Field[]) => {
    const across = Math.ceil(Math.sqrt(shown.length));
    const down = Math.ceil(shown.length / across);
    return fields.map((field, i) => {
      const place = shown.indexOf(field);
      const [x, y] = [((place % across) + 0.5) / across - 0.5, (Math.floor(place / across) + 0.5) / down - 0.5];
      const changes = { visible: true, x: x * area.lying[0], y: y * area.lying[1], scale: 0.98 / across };
      return on(`seat_${i}`, to(place < 0 ? { visible: false } : shown.length > 1 ? changes : { visible: true, x: 0, y: 0, scale: 1 }));
    });
  };
  return container(
    {
      id: 'fields',
      states: { regular: arranged(fields.slice(0, 1)), freeSpins: arranged(fields.filter(({ during }) => during !== 'spin')) },
      state: 'regular',
    },
    fields.map((field, i) => container({ id: `seat_${i}` }, reelField(field, i, theme))),
  );
};

const framed = (look: Look, size: readonly [number, number], theme: string, inside: Child): SourceNode =>
  container(
    { size, ...look },
    sprite(`${theme}/reel-frame`, { size: full }),
    container({ margin: -rim }, bulbs([size[0] + 2 * rim, size[1] + 2 * rim], 45)),
    inside,
  );

/** Captions, bets, win box and the big button along the lower edge; upright, they gather round the button. */
const panel = (theme: string): SourceNode => {
  const round = 52;
  const number = (id: string, look: Look = {}) => text('', 'number', { id, size: full, margin: [12, 4, 12, 6], fontSize: 30, ...look });
  return container(
    { id: 'panel', at: 'bottom', size: ['100%', 102], upright: { size: ['100%', 252] } },
    sprite(`${theme}/bar`, { size: full }),
    roundButton('infoBtn', 'info', { at: 'bottom left', x: 20, y: -22, size: round, upright: { at: 'bottom right', x: -140, y: -54 } }),
    captioned(
      'machine_lines',
      { id: 'lines', at: 'bottom left', x: 92, y: -18, narrow: { gone: true }, upright: { gone: true } },
      number('linesTxt'),
    ),
    captioned(
      'machine_total_bet',
      { id: 'bet', at: 'bottom left', x: 204, y: -18, size: [284, 84], narrow: { x: 92 }, upright: { x: 24, y: -142, size: [200, 84] } },
      number('betTxt', { margin: [58, 4, 58, 6], upright: { margin: [12, 4, 12, 6] } }),
    ),
    roundButton('lessBtn', 'minus', {
      colour: 'blue',
      at: 'bottom left',
      x: 205,
      y: -22,
      size: round,
      narrow: { x: 93 },
      upright: { x: 34, y: -54 },
    }),
    roundButton('moreBtn', 'plus', {
      colour: 'blue',
      at: 'bottom left',
      x: 435,
      y: -22,
      size: round,
      narrow: { x: 323 },
      upright: { x: 142, y: -54 },
    }),
    captionButton('maxBtn', 'machine_max_bet', {
      colour: 'gold',
      at: 'bottom left',
      x: 506,
      y: -18,
      size: [124, 60],
      fontSize: 23,
      narrow: { x: 388 },
      upright: { at: 'bottom right', x: -24, y: -144 },
    }),
    captioned(
      'machine_win',
      {
        id: 'win',
        at: 'bottom',
        size: ['100%', 84],
        y: -18,
        margin: [648, 0, 242, 0],
        narrow: { margin: [526, 0, 210, 0] },
        upright: { y: -280, margin: [96, 0, 96, 0] },
      },
      looks(
        { id: 'winLook', states: { pulse: to({ scale: [1.15, 1] }, 240, 'spring') } },
        {
          notice: text('', 'label', { id: 'noticeTxt', size: full, margin: [16, 4, 16, 6] }),
          amount: number('winTxt', { margin: [16, 2, 16, 4] }),
        },
      ),
    ),
    roundButton('fastBtn', 'bolt', { at: 'bottom right', x: -24, y: -54, size: round, narrow: { gone: true } }),
    spinButton,
    autoMenu(theme),
  );
};

const caption = (words: string, below: string, style: string): SourceNode =>
  container(
    {},
    text(words, style, { id: 'bigTxt', fontSize: 44, size: ['82%', 56], y: -6 }),
    text(below, 'caption', { id: 'smallTxt', y: 34, fontSize: 15, size: ['70%', 20] }),
  );

const spinButton = button(
  'spinBtn',
  {
    at: 'bottom right',
    x: -16,
    y: -14,
    size: [188, 188],
    narrow: { scale: 0.86, x: -4, y: 0 },
    upright: { at: 'bottom', x: 0, y: -28, scale: 1.24 },
  },
  container(
    {
      states: { breathe: forever(to({ scale: 1.03 }, 1200, 'linear'), to({ scale: 1 }, 1200, 'linear')), still: to({ scale: 1 }, 120) },
      state: 'breathe',
      id: 'spinPulse',
    },
    looks(
      { id: 'spinLook' },
      {
        spin: container({}, sprite('ui/spin-green', { size: full }), caption('machine_spin', 'machine_hold_auto', 'button')),
        stop: container({}, sprite('ui/spin-red', { size: full }), caption('machine_stop', '', 'button-red')),
        auto: container(
          {},
          sprite('ui/spin-gold', { size: full }),
          text('', 'button-gold', { id: 'autoTxt', fontSize: 64, y: -8, size: ['70%', 70] }),
          text('machine_stop', 'caption', { y: 40 }),
        ),
        free: container(
          {},
          sprite('ui/spin-gold', { size: full }),
          text('', 'button-gold', { id: 'freeTxt', fontSize: 64, y: -8, size: ['70%', 70] }),
          text('machine_free_spins', 'caption', { y: 40, size: ['76%', 20] }),
        ),
      },
    ),
  ),
);

/** The light in which a machine stands: another one in each kind of series. */
const mood = (theme: string): SourceNode => {
  const light = (tint: string, alpha: number) => on('moodLight', to({ tint, alpha }, 600));
  const festive = (tint: string) => [light(tint, 0.75), on('moodRays', to({ alpha: 0.28 }, 600))];
  return container(
    {
      id: 'background',
      states: {
        regular: [light('#ffffff', 0.35), on('moodRays', to({ alpha: 0 }, 400))],
        freeSpins_0: festive('#ffd040'),
        freeSpins_1: festive('#ff5ac8'),
        coinGrab: festive('#5affd0'),
      },
      state: 'regular',
    },
    sprite(`${theme}/background`, { fit: 'cover', upright: { gone: true } }),
    sprite(`${theme}/background-upright`, { fit: 'cover', at: 'top', gone: true, upright: { gone: false } }),
    rays(1900, '#ffffff', { id: 'moodRays', alpha: 0, blend: 'add' }),
    sprite('fx/halo', { id: 'moodLight', size: [1200, 1000], blend: 'add', alpha: 0.35 }),
  );
};

/** The whole screen of a machine, as its recipe asks for it. */
export function machineScene(machine: Machine, theme: string, own: Around = {}): SceneSource {
  const around = [...aroundOf(machine, theme), own];
  const side = (name: 'left' | 'right') =>
    column(
      {
        id: `${name}Side`,
        at: name,
        x: name === 'left' ? 24 : -24,
        y: -34,
        gap: 16,
        narrow: { scale: 0.7, x: 0 },
        upright: { gone: true },
      },
      around.map((each) => each[name]),
    );
  return scene(
    `game${machine.id}/machine.object`,
    container(
      {},
      mood(theme),
      side('left'),
      side('right'),
      container(
        { at: 'top', y: 78, size: ['100%', 44], upright: { y: 150, size: ['100%', 120] } },
        around.map(({ top }) => top),
      ),
      framed({ y: 3, narrow: { scale: 0.88 }, upright: { y: -112, size: area.upright } }, area.lying, theme, [
        fieldsIn(fieldsOf(machine), theme),
        around.map(({ reels }) => reels),
      ]),
      panel(theme),
      holder('topPanel', { at: 'top', size: ['100%', 70], upright: { size: ['100%', 118] } }),
    ),
  );
}
