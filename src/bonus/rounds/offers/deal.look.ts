import {
  button,
  container,
  forever,
  full,
  type Look,
  looks,
  on,
  par,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { cover, halo, rays } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { nods } from '../look.ts';
import { letterOf, multipliers, things } from './deal.ts';

const all = range(things);

/** The letter of one thing; its states are `item_0` and so on. */
export const letters = (id: string, size: number, look: Look = {}): SourceNode =>
  looks(
    { id, size: [size, size], ...look },
    Object.fromEntries(all.map((i) => [`item_${i}`, text(letterOf(i), 'shout', { size: full, fontSize: size * 0.8 })])),
  );

interface Thing extends Omit<Look, 'size'> {
  readonly size: readonly [number, number];
  readonly whole: string;
  readonly broken: string;
  readonly smash: string;
  readonly letterY?: number;
  readonly more?: States;
}
export const thing = (i: number, { size, whole, broken, smash, letterY = 6, more = {}, ...place }: Thing): SourceNode =>
  button(
    `item_${i}`,
    {
      size,
      touchable: false,
      ...place,
      states: {
        up: [to({ brightness: 1, alpha: 1, y: 0 }), on('chosen', to({ alpha: 0 }))],
        picked: [on('chosen', to({ alpha: 0.9 }, 120)), to({ y: -12 }, 130), to({ y: -6 }, 120)],
        own: [sound('coins'), to({ scale: 1.2 }, 200), to({ scale: 0, alpha: 0 }, 320, 'in')],
        anim: [
          sound(smash),
          on('chosen', to({ alpha: 0 })),
          to({ scaleX: 1.25, scaleY: 0.6 }, 90),
          visible('whole', false),
          visible('shards'),
          to({ scaleX: 1, scaleY: 1 }, 260, 'spring'),
        ],
        dimmed: [on('chosen', to({ alpha: 0 })), visible('whole', false), visible('shards'), to({ alpha: 0.55, brightness: 0.7 }, 200)],
        ...more,
      },
    },
    halo(size[0] * 1.5, '#ffe46a', { id: 'chosen', alpha: 0 }),
    container(
      { id: 'whole', states: { idle: nods(i, 4) }, state: 'idle' },
      sprite(whole, { size: full, stretch: 'fit' }),
      text(letterOf(i), 'label', { y: letterY, size: [size[0] * 0.5, size[1] * 0.42], fontSize: size[1] * 0.36 }),
    ),
    sprite(broken, { id: 'shards', size: full, stretch: 'fit', hidden: true }),
  );

/** Great ones glow, and one that is gone is dark. */
export const multiplierTile = (i: number, size: readonly [number, number], look: Look): SourceNode =>
  container(
    {
      id: `multiplier_${i}`,
      size,
      ...look,
      states: {
        default: to({ brightness: 1, alpha: 1, scale: 1 }),
        anim: [
          par(on('lit', to({ alpha: 1 }, 100)), to({ scale: 1.3 }, 150)),
          wait(420),
          par(on('lit', to({ alpha: 0 }, 200)), to({ scale: 1 }, 240)),
        ],
        dim: to({ brightness: 0.38, alpha: 0.75 }, 240),
      },
    },
    sprite(`ui/panel-${i < 6 ? 'blue' : i < 12 ? 'purple' : 'gold'}`, { size: full }),
    halo(size[0] * 1.4, '#ffe46a', { id: 'lit', alpha: 0, blend: 'add' }),
    text(`×${multipliers[i]}`, 'amount', { size: full, margin: [8, 4, 8, 8], fontSize: size[1] * 0.62 }),
  );

/**
 * Coins now, or on with the game. In the end: the thing that the player has kept, or the last other one. It hides the board but for
 * the multipliers, which help to decide: they stand in front of it, and `place` is the room that they leave.
 */
export const offerBoard = (ground: string, light: string, hero: string, place: Look): SourceNode =>
  container(
    {
      id: 'offer',
      hidden: true,
      states: {
        show: [
          to({ visible: true }),
          sound('popup-open'),
          par(to({ alpha: [0, 1] }, 200), on('offer_page', to({ scale: [0.5, 1] }, 440, 'spring'))),
        ],
        default: [to({ alpha: 0 }, 200, 'in'), to({ visible: false })],
      },
    },
    cover(ground),
    container(
      place,
      rays(1600, light, { alpha: 0.45, upright: { y: -300, scale: 1.5 } }),
      container(
        { id: 'offer_page', size: [740, 560], fit: 0.96, narrow: { scale: 1.3 }, upright: { size: [720, 1130] } },
        container(
          { at: 'top', size: [230, 230], upright: { scale: 2.1 } },
          sprite(hero, {
            size: full,
            states: { nod: forever(to({ angle: 5 }, 500, 'linear'), to({ angle: -5 }, 1000, 'linear'), to({ angle: 0 }, 500, 'linear')) },
            state: 'nod',
          }),
        ),
        looks(
          { id: 'offer_kind', y: -6, size: [720, 80], upright: { y: -10, scale: 1.5, size: [460, 80] } },
          {
            cash: text('round_offer', 'shout', { size: full, fontSize: 62 }),
            last: text('round_keep_or_trade', 'shout', { size: full, fontSize: 62 }),
          },
        ),
        text('', 'amount', { id: 'txt_offer', y: 84, size: [640, 100], fontSize: 88, upright: { y: 140, scale: 1.75, size: [380, 100] } }),
        captionButton('btn_take', 'round_take', {
          textId: 'txt_take',
          at: 'bottom',
          x: -190,
          size: [330, 96],
          touchable: false,
          upright: { x: 0, y: -160, scale: 1.35 },
        }),
        captionButton('btn_decline', 'round_go_on', {
          textId: 'txt_decline',
          at: 'bottom',
          x: 190,
          size: [330, 96],
          touchable: false,
          colour: 'gold',
          upright: { x: 0, y: 0, scale: 1.35 },
        }),
      ),
    ),
  );
