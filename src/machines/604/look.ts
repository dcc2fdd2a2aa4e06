import {
  area,
  button,
  clip,
  container,
  forever,
  full,
  looks,
  on,
  par,
  repeat,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
} from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';
import { halo, progressBar, rays } from '../../framework/look/parts.ts';
import { arriving } from '../../framework/look/popups.ts';
import { flare, flash } from '../../machine/look/light.ts';
import { goldTag, greysOut, type Look, small } from '../../machine/look/parts.ts';
import { amountBox, hint, line, mainButton, present, ribbon, total, twoButtons } from '../../machine/look/popups.ts';
import { boxLight, captionNode, wagonStates } from './cargo.ts';
import { heistPrizeScene, safe } from './keys.ts';
import { boxScene, boxTip } from './machine.ts';
import { mapButton, mapScene, trackWidth } from './progress-map.ts';
import { cargos, colours } from './train.ts';

const places = [1, 2, 3, 4] as const;
const caption = (id: string, look: Parameters<typeof text>[2] = {}) => text('', 'amount', { id, size: [130, 52], fontSize: 44, ...look });
const rolling: States = { roll: forever(to({ y: -3 }, 150, 'linear'), to({ y: 0 }, 150, 'linear')) };

// --- the popup that begins a robbery ---

const startWagon = (place: number): SourceNode =>
  looks(
    { id: `wagon_${place}`, x: -210 + 152 * (place - 1), size: [146, 146] },
    Object.fromEntries(
      Object.entries(wagonStates).map(([state, cargo]) => [
        state,
        container({}, sprite(`symbols/wagon-${colours[cargo]}`, { size: [146, 146] }), caption(captionNode(cargo), { y: 88 })),
      ]),
    ),
  );

const coupled = (count: number) =>
  par(to({ x: [700, 28 + 56 * (4 - count)] }, 800), ...places.map((place) => visible(`wagon_${place}`, place <= count)));

const start = (theme: string): SourceNode =>
  present(
    theme,
    'machine_rails_stopped',
    mainButton('btn_backToGame', {}, 'machine_start'),
    line('machine_rails_take', { y: 8, fontSize: 32 }),
    looks(
      { id: 'popups', y: 62 },
      Object.fromEntries(places.map((count) => [`popup_${count}`, sprite('ui/inset', { size: [130 + 105 * count, 54] })])),
    ),
    // It comes from behind the edge.
    clip(
      { size: full },
      container(
        { id: 'trains', y: -6, scale: 0.74, states: Object.fromEntries(places.map((count) => [`train_${count}`, coupled(count)])) },
        sprite(`${theme}/engine`, { x: -362, y: -6, size: [170, 170] }),
        places.map(startWagon),
      ),
    ),
    hint('machine_rails_start_hint'),
  );

// --- the map ---

/** Upright, the line winds down the hill: the engine first, then the wagons in pairs. So far above the lower edge lie its rails. */
const lines = { engine: 850, front: 456, back: 54 } as const;

const rails = (theme: string): SourceNode[] => [
  sprite(`${theme}/rails`, { at: 'bottom left', y: -14, size: [1600, 52], upright: { y: -lines.back } }),
  ...[lines.front, lines.engine].map((y) =>
    sprite(`${theme}/rails`, { at: 'bottom left', y: -y, size: [1600, 52], gone: true, upright: { gone: false } }),
  ),
];

const mapWagon = (place: number): SourceNode =>
  container(
    {
      at: 'bottom left',
      x: 300 + 250 * (place - 1),
      y: -24,
      size: [240, 346],
      upright: { x: place % 2 ? 28 : 342, y: -(place > 2 ? lines.back : lines.front) - 6, scale: 1.12 },
    },
    looks(
      { id: `wagon${place}`, at: 'bottom', size: [230, 230], states: { '4_lvl_idle_active': rolling['roll']! } },
      Object.fromEntries(
        cargos.map((cargo) => [`wagon_${colours[cargo]}`, sprite(`symbols/wagon-${colours[cargo]}`, { size: [230, 230] })]),
      ),
    ),
    looks(
      { id: `wagonTxt${place}`, at: 'top', size: [230, 92] },
      Object.fromEntries(
        cargos.map((cargo) => [
          cargo,
          container(
            {},
            sprite(`ui/meter-${colours[cargo]}`, { y: -14, size: [136, 56] }),
            caption(`${cargo}_txt`, { y: -15, size: [110, 48], fontSize: 40 }),
            text(`machine_rails_${cargo}`, 'label', { y: 32, size: [226, 28], fontSize: 22 }),
          ),
        ]),
      ),
    ),
    progressBar(`load${place}`, { at: 'top', y: 100, size: [170, 22], colour: 'gold' }),
  );

/** It leaves to the left, with a whistle. */
const train = (theme: string): SourceNode =>
  button(
    'train_anim',
    {
      at: 'left',
      size: [trackWidth, '100%'],
      upright: { size: full },
      states: {
        train_departure_static: [sound('spin'), repeat(3, to({ x: -4 }, 70, 'linear'), to({ x: 4 }, 70, 'linear'))],
        train_departure: [sound('coins'), to({ x: -1700 }, 1300, 'in')],
      },
    },
    container(
      { at: 'bottom left', x: 40, y: -20, size: [250, 250], upright: { at: 'bottom', x: 0, y: -lines.engine - 6, size: [290, 290] } },
      sprite(`${theme}/engine`, { size: full, states: rolling, state: 'roll' }),
    ),
    places.map(mapWagon),
  );

const map = (theme: string): SourceNode =>
  container(
    { size: [1160, 560], fit: 0.95, upright: { size: [690, 1240] }, states: arriving('ribbon', 'content') },
    sprite(`${theme}/popup`, { size: full }),
    container(
      { id: 'content', margin: 24 },
      area(
        'mesas',
        { size: full, acceptTouch: false },
        container({ at: 'left', size: [1480, '100%'] }, sprite(`${theme}/background`, { size: full, stretch: 'pan' })),
      ),
      area(
        'track',
        { size: full, properties: { Resistance: 0 } },
        container({ at: 'left', size: [trackWidth, '100%'], upright: { size: full } }, rails(theme), train(theme)),
      ),
      // Before the rails: behind the train only pieces of them would be seen.
      area(
        'cacti',
        { size: full, acceptTouch: false },
        container(
          { at: 'left', size: [1700, '100%'] },
          [60, 430, 760, 1080, 1390, 1610].map((x, i) =>
            sprite(`${theme}/cactus`, { at: 'bottom left', x, y: 4, size: [60, 60], scale: i % 2 ? 0.8 : 1 }),
          ),
        ),
      ),
      container(
        {
          id: 'whistle',
          hidden: true,
          states: { show: [to({ visible: true }), sound('win-2'), par(to({ alpha: [1, 0], scale: [0.6, 1.6] }, 620))] },
        },
        halo(420, '#ffffff', { x: -300, y: -110, upright: { x: -74, y: -500 } }),
      ),
      container(
        { id: 'controls', states: { hide: to({ alpha: 0 }, 200) } },
        roundButton('btn_left', 'arrow-left', { at: 'left', x: -8, size: 70, upright: { gone: true } }),
        roundButton('btn_right', 'arrow-right', { at: 'right', x: 8, size: 70, upright: { gone: true } }),
      ),
    ),
    ribbon('machine_rails_map'),
    mainButton('btn_backToGame', { y: 42 }, 'machine_rails_back'),
  );

// --- what the player may buy ---

const box = (theme: string): SourceNode =>
  present(
    theme,
    'machine_mysteryBox',
    twoButtons(['btn_NotNow', 'machine_not_now'], ['btn_buy', 'machine_buy']),
    line('machine_rails_missed', { x: 74, y: 38, size: [400, 50], fontSize: 38 }),
    sprite(`${theme}/box`, { x: -206, y: -108, size: [164, 164], angle: -6 }),
    places.map((place) =>
      looks(
        { id: `wagon_${place}`, x: 136 * (place - 2.5), y: 20, size: [128, 128] },
        Object.fromEntries(
          cargos.map((cargo) => [
            colours[cargo],
            container(
              {},
              sprite(`symbols/wagon-${colours[cargo]}`, { size: [116, 116] }),
              caption(`${cargo}_txt`, { y: 73, fontSize: 34 }),
            ),
          ]),
        ),
      ),
    ),
    amountBox('ui/gem', 'txt_price', { x: 126, y: 146, size: [230, 50] }),
  );

const tip = container(
  { size: [400, 120], states: { show: to({ alpha: [0, 1], scale: [0.8, 1] }, 220, 'spring'), hide: to({ alpha: 0 }, 160, 'in') } },
  container(
    { size: [400, 120], x: -220, upright: { x: -40, y: -130 } },
    sprite('ui/panel-purple', { size: full }),
    text('machine_rails_tip', 'body', { size: full, margin: [22, 14, 22, 18], wrap: true, fontSize: 23 }),
  ),
);

// --- beside the reels ---

/** What the train has waiting, and the keys that were found so far. */
const openMapButton = (theme: string): SourceNode =>
  button(
    mapButton,
    {
      size: [168, 120],
      narrow: small,
      states: [
        greysOut('#b8b4cc'),
        { show: to({ alpha: 1 }, 200), hide: to({ alpha: 0 }, 160) },
        { loaded: [sound('coin'), on('engine', par(flare(360), to({ scale: [1, 1.1] }, 120)), to({ scale: 1 }, 240, 'spring'))] },
      ],
    },
    sprite(`${theme}/panel`, { size: full }),
    container(
      { id: 'engine', at: 'top left', x: 8, y: 4, size: [78, 78], narrow: { x: 2, size: [54, 54] } },
      flash('#ffb05a'),
      sprite(`${theme}/engine`, { size: full }),
    ),
    container(
      {
        id: safe,
        at: 'top right',
        x: -10,
        y: 12,
        size: [68, 66],
        narrow: { x: -4, y: 6, size: [44, 56] },
        states: { turn: [sound('win-1'), to({ scale: [1, 1.4] }, 160), to({ scale: 1 }, 300, 'spring')] },
      },
      looks(
        { id: 'door', at: 'top', size: [40, 40], narrow: { size: [32, 32] } },
        { closed: sprite('symbols/key', { size: full }), open: sprite('ui/chest-open', { size: full }) },
      ),
      text('', 'amount', { id: 'txt_keys', at: 'bottom', size: ['100%', 28], fontSize: 24 }),
    ),
    goldTag('machine_rails_train'),
  );

/** It shines while it is on offer. */
const boxOnOffer = (theme: string): SourceNode[] => [
  sprite('ui/reel-light', {
    id: boxLight,
    size: full,
    margin: -6,
    hidden: true,
    states: {
      off: to({ visible: false }),
      on: [to({ visible: true }), forever(to({ alpha: 1 }, 500), to({ alpha: 0.4 }, 500))],
    },
  }),
  sprite(`${theme}/box`, {
    at: 'left',
    x: 0,
    y: -16,
    size: [68, 68],
    narrow: { at: 'middle', x: 0 },
    upright: { at: 'top', y: -22, size: [46, 46] }, // above its name
  }),
];

export const look: Look = (theme) => ({
  around: { left: openMapButton(theme), inside: { btn_mysteryBox: boxOnOffer(theme) } },
  scenes: {
    [mapScene]: map(theme),
    'slot/popups/coinGrabStart/scene.object': start(theme),
    'slot/popups/coinGrabEnd/scene.object': total(theme, 'machine_rails_done', 'coin'),
    [heistPrizeScene]: total(theme, 'machine_rails_heist', 'key', rays(500, '#ffe46a', { alpha: 0.25, order: -1 })),
    [boxScene]: box(theme),
    [boxTip]: tip,
  },
});
