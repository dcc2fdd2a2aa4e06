import {
  column,
  container,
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
  visibleOnly,
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { jackpotColours } from '../../machine/kit/jackpots.look.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, onlyWithRoom } from '../../machine/look/parts.ts';
import { range } from '../../runtime/numbers.ts';
import { type BallType, ballTypes, bombsNeeded, cannonBallTypeToStatePrefixMap as prefixOf } from './cannon-balls.ts';
import {
  configuration,
  explosion,
  flyingBall,
  flyingKeg,
  jackpotProgressRootNode,
  stockItemStorage,
  stockItemTextStorage,
} from './cannon.ts';

const {
  ballInCannonNodeId,
  cannonNodeId,
  topPanelNodeId,
  topPanelUnlockState,
  topPanelUnlockStaticState,
  iconStaticRootNodeId,
  cannonBallStockSize,
  cannonBallStockSizeWithHidden,
  stockIconAnimPrefix,
  stockIconStaticPrefix,
  totalStockCountNodeId,
  totalStockCountText1NodeId,
  counterFinalState,
} = configuration;

const pictureOf = (theme: string, type: BallType) => `${theme}/ball-${type.toLowerCase()}`;
const only = (type?: BallType) => visibleOnly(ballTypes, type);

/** Any ball, or none. */
const ballNode = (theme: string, id: string, textId: string, size: number, place: object, more: States = {}): SourceNode =>
  container(
    {
      id,
      size: [size, size],
      ...place,
      states: {
        default: [only(), on(textId, to({ alpha: 0 }))],
        ...Object.fromEntries(
          ballTypes.flatMap((type) => {
            const there = [only(type), on(textId, to({ alpha: type === 'MULTIPLIER' ? 1 : 0 })), to({ x: 0, alpha: 1 })];
            return [
              [`${prefixOf[type]}static`, there],
              [`${prefixOf[type]}show`, [there, sound('coin', 0.5), to({ scale: [0, 1] }, 260, 'spring')]],
            ];
          }),
        ),
        ...more,
      },
      state: 'default',
    },
    ballTypes.map((type) => sprite(pictureOf(theme, type), { id: type, size: [size, size], hidden: true })),
    text('', 'shout', { id: textId, size: [size, 0.72 * size], fontSize: 0.62 * size, alpha: 0 }),
  );

/** In the cannon it shows when it has rolled there. */
const arriving = Object.fromEntries(
  ballTypes.map((type) => [`${prefixOf[type]}static`, [to({ alpha: 0 }), only(type), wait(320), to({ alpha: 1 })]]),
);

const [slotSize, gap] = [58, 6];
/** Two in a row; those that don't fit wait out of sight. */
const slotPlace = (slot: number) => ({
  x: (slot % 2 ? 0.5 : -0.5) * (slotSize + gap),
  y: (Math.floor(slot / 2) - 0.5) * (slotSize + gap),
  upright: { x: (slot - 1.5) * (slotSize + gap), y: 0 },
});

const deck = (theme: string): SourceNode =>
  container(
    {
      id: topPanelNodeId,
      size: [168, 278],
      narrow: { size: [132, 244] },
      upright: { size: [330, 106] },
      states: {
        default: [on('sleep', to({ alpha: 1 }, 200)), on('gun', to({ tint: '#a89cb0' }, 200))],
        [topPanelUnlockState]: [
          sound('scatter-3'),
          par(on('gun', to({ tint: '#ffffff' }, 200), to({ scale: [1.25, 1] }, 420, 'spring')), on('sleep', to({ alpha: 0 }, 260))),
        ],
        [topPanelUnlockStaticState]: [on('gun', to({ tint: '#ffffff', scale: 1 })), on('sleep', to({ alpha: 0 }))],
      },
      state: 'default',
    },
    sprite(`${theme}/panel`, { size: full }),
    container(
      {
        id: iconStaticRootNodeId,
        at: 'top',
        y: 50,
        size: [130, 126],
        narrow: { scale: 0.88, y: 40 },
        upright: { at: 'left', x: 82, y: 0, size: [250, 70], scale: 0.72 },
        alpha: 0,
        states: { static: to({ alpha: 1 }, 200), default: to({ alpha: 0 }, 200) },
      },
      range(cannonBallStockSize).map((slot) =>
        container(
          { size: [slotSize, slotSize], ...slotPlace(slot) },
          sprite('ui/inset', { size: full }),
          ballNode(theme, stockItemStorage(stockIconStaticPrefix, slot), stockItemTextStorage(stockIconStaticPrefix, slot), 52, {}),
        ),
      ),
      range(cannonBallStockSizeWithHidden).map((slot) =>
        container(
          { size: [slotSize, slotSize], ...slotPlace(slot) },
          ballNode(
            theme,
            stockItemStorage(stockIconAnimPrefix, slot),
            stockItemTextStorage(stockIconAnimPrefix, slot),
            52,
            {},
            {
              load: par(to({ y: [0, 90], x: 20 }, 320, 'in'), to({ alpha: [1, 0] }, 330, 'in')),
              roll: to({ alpha: 0 }, 160),
            },
          ),
        ),
      ),
    ),
    container(
      {
        id: totalStockCountNodeId,
        at: 'top',
        y: 10,
        size: [146, 36],
        narrow: { size: [114, 32], y: 6 },
        upright: { at: 'right', x: -8, y: 0, size: [42, 60] },
        states: {
          default: to({ scale: 1, tint: '#ffffff' }),
          static: to({ scale: 1, tint: '#ffffff' }),
          anim: [to({ scale: 1.16 }, 90), to({ scale: 1 }, 200, 'spring')],
          [counterFinalState]: repeat(2, to({ scale: 1.2, tint: '#ff9a7a' }, 120), to({ scale: 1, tint: '#ffffff' }, 160)),
        },
      },
      sprite('ui/inset', { size: full }),
      text('machine_cannon_balls', 'caption', { at: 'left', x: 10, size: [78, 24], fontSize: 19, ...onlyWithRoom }),
      text('0', 'amount', {
        id: totalStockCountText1NodeId,
        at: 'right',
        x: -8,
        size: [44, 32],
        fontSize: 30,
        narrow: { at: 'middle', x: 0 },
        upright: { at: 'middle', x: 0 },
      }),
    ),
    container(
      {
        id: 'sleep',
        at: 'top',
        y: 66,
        size: [140, 100],
        narrow: { gone: true },
        upright: { gone: false, at: 'middle', x: 40, y: 0, size: [180, 70] },
      },
      sprite(`symbols/${theme}-scatter`, { y: -14, size: [76, 76], upright: { x: -70, y: 0, size: [64, 64] } }),
      text('3×', 'shout', { y: 42, size: [90, 42], fontSize: 40, upright: { x: 20, y: 0 } }),
    ),
    container(
      {
        id: cannonNodeId,
        at: 'bottom',
        y: -8,
        size: [130, 96],
        narrow: { scale: 0.84, y: 2 },
        upright: { at: 'left', x: -8, y: 0, scale: 0.8 },
        states: {
          fire: [
            sound(`${theme}/shot`),
            par(on('gun', to({ x: 16, y: 8, angle: 7 }, 70), to({ x: 0, y: 0, angle: 0 }, 320, 'spring')), flare(420), burst(90, 420)),
          ],
        },
      },
      sprite(`${theme}/cannon`, { id: 'gun', size: [128, 128], tint: '#a89cb0' }),
      ballNode(theme, ballInCannonNodeId, 'txt_ball_in_cannon', 40, { x: -38, y: -34 }, arriving),
      container({ x: -50, y: -44, size: [10, 10] }, flash('#ffb060'), sparks),
    ),
  );

/** So many bombs have hit this jackpot. */
const bombs = (theme: string, tier: string): SourceNode => {
  const unlit = [to({ alpha: 1 }), on('bomb', to({ tint: '#7a6c80' }))];
  return container(
    {
      id: jackpotProgressRootNode(tier),
      size: [150, 44],
      states: {
        default: unlit,
        static: unlit,
        hit: [to({ alpha: 1 }), on('bomb', to({ tint: '#ffffff' }), to({ scale: [2, 1] }, 300, 'spring')), flare(400)],
        hide: [sound('scatter-2'), to({ alpha: 0 }, 260)],
      },
      state: 'default',
    },
    sprite(`ui/meter-${jackpotColours[tier]}`, { at: 'left', size: [78, 38] }),
    text(tier.toUpperCase(), 'label', { at: 'left', x: 5, size: [68, 28], fontSize: 22 }),
    sprite(`${theme}/ball-bomb`, { id: 'bomb', at: 'right', x: -36, size: [36, 36], tint: '#7a6c80' }),
    text('0', 'amount', { id: 'bombs', at: 'right', size: [40, 30], fontSize: 28 }),
    flash('#ff9a4a'),
  );
};

const jackpotBombs = (theme: string): SourceNode =>
  container(
    { size: [168, 208], narrow: { size: [132, 182] }, upright: { size: [340, 106] } },
    sprite(`${theme}/panel`, { size: full }),
    column(
      { gap: 2, size: ['own', 'own'], narrow: { scale: 0.84 }, upright: { columns: 2, gap: 10, scale: 0.96 } },
      Object.keys(bombsNeeded).map((tier) => bombs(theme, tier)),
    ),
  );

export const look: Look = (theme) => ({
  around: {
    left: jackpotBombs(theme),
    right: deck(theme),
  },
  scenes: {
    [flyingBall]: container(
      { states: { fly: on('whole', to({ scale: [0.5, 1.3], angle: [0, -200] }, 420, 'linear')) } },
      halo(170, '#ff9a4a', { alpha: 0.8, blend: 'add' }),
      container(
        { id: 'whole' },
        looks(
          { id: 'ball' },
          Object.fromEntries(ballTypes.map((type) => [`${prefixOf[type]}static`, sprite(pictureOf(theme, type), { size: [90, 90] })])),
        ),
      ),
      text('', 'shout', { id: 'txt_value', size: [110, 76], fontSize: 60 }),
    ),
    [flyingKeg]: container(
      { states: { roll: on('keg', to({ angle: [0, 360], scale: [1, 0.5] }, 560)) } },
      halo(170, '#ffc060', { alpha: 0.8 }),
      sprite(`symbols/${theme}-keg`, { id: 'keg' }),
    ),
    [explosion]: container(
      {
        states: {
          show: [
            sound('reel-stop-1'),
            par(
              flare(520),
              burst(150, 520),
              on('blast', par(to({ scale: [0.2, 1.25], angle: [-20, 10] }, 260, 'out'), [wait(160), to({ alpha: 0 }, 240)])),
            ),
          ],
        },
      },
      sprite('552/blast', { id: 'blast', size: [190, 190], alpha: 0 }),
      flash('#ff9a4a'),
      sparks,
    ),
  },
});
