/** Small things that many screens have. */

import {
  type Child,
  container,
  fill,
  forever,
  full,
  list,
  type ListLook,
  type Look,
  on,
  par,
  progress,
  row,
  scrollBar,
  type SourceNode,
  speaker,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';

/** Dark inset with a number or a caption in it. */
export const field = (look: Look, words: SourceNode, ground: 'field' | 'inset' = 'field'): SourceNode =>
  container(look, sprite(`ui/${ground}`, { size: full }), words);

/** For texts that people have typed, such as their names: never read as markup. */
export const asTyped = { properties: { Markup: false } } as const;

/** The red pill with a number that calls the player. Give it the id under which code shows, hides and fills it. */
export const badge = (id: string, number = '1', look: Look = {}, colour: 'red' | 'green' | 'blue' = 'red'): SourceNode =>
  container(
    { id, size: [number.length > 2 ? 22 + number.length * 10 : 30, 28], ...look },
    sprite(`ui/badge-${colour}`, { size: full }),
    text(number, 'badge', { id: `${id}Txt` }),
  );

/** A track that fills with colour. `code` moves its `value`; the caption stands in its middle, and leaves its rim free. */
export const progressBar = (
  id: string,
  look: Look & { readonly value?: number; readonly colour?: 'green' | 'gold' | 'blue'; readonly caption?: SourceNode } = {},
): SourceNode => {
  const { value = 0, colour = 'green', caption, size = [200, 28], ...place } = look;
  const room = typeof size[1] === 'number' ? size[1] * 0.64 : Infinity;
  return container(
    { size, ...place },
    sprite('ui/progress-track', { size: full }),
    progress(id, `ui/progress-${colour}`, { size: full, margin: 3, value }),
    caption?.kind === 'text' ? { ...caption, fontSize: Math.min(caption.fontSize ?? 22, room) } : caption,
  );
};

/** A list whose rows fade at its lower edge, instead of ending in the middle of a letter. Upright it may scroll sideways. */
export const fadingList = (id: string, look: Look & ListLook): Child => {
  const { size = full, margin = 0, upright } = look;
  const fade = 40;
  const ending = sprite('kit/soft-end', {
    id: `${id}Mask`,
    at: 'bottom',
    y: 4,
    size: ['130%', 40 * fade], // the picture's sides are blurred
    alpha: 0,
    ...(upright?.flow === 'right' && { upright: { y: 2 * fade } }), // then all of it is seen
  });
  return [container({ size, margin }, ending), list(id, { ...look, mask: `${id}Mask`, softEnd: fade })];
};

/** Beside a list, for as long as not all of it is seen. */
export const sideBar = (source: string, look: Look & { readonly track?: string } = {}): SourceNode =>
  scrollBar(source, 'ui/progress-gold', { at: 'right', size: [6, '94%'], ...look });

/** Fills the screen, in the shape that fits it; `landscape` in `assets/faces` draws both. */
export const landscape = (picture: string): Child => [
  sprite(picture, { size: full, stretch: 'pan', upright: { gone: true } }),
  sprite(`${picture}-upright`, { size: full, stretch: 'pan', gone: true, upright: { gone: false } }),
];

/**
 * The ground of a great moment. What lies beneath must not show through: its titles would stand between the new words. Nor do fingers
 * reach it, so what isn't seen yet is hidden, and not only transparent.
 */
export const cover = (colour: string): SourceNode => fill(colour, { size: ['200%', '200%'], acceptTouch: true }); // also round a game that is smaller than its screen

/** Darkens the whole screen behind a panel that opens in the room, however large the panel is. */
export const veil: SourceNode = fill('#0a0220', { margin: -4000, alpha: 0.6 });

/** Light behind what matters. */
export const halo = (size: number, tint: string, look: Look = {}): SourceNode =>
  sprite('fx/halo', { size: [size, size], tint, alpha: 0.8, ...look });

/** Beams that turn slowly, 12 degrees a second unless told otherwise. */
export const rays = (size: number, tint: string, look: Look & { readonly turnMs?: number } = {}): SourceNode => {
  const { turnMs = 30_000, ...place } = look;
  return sprite('fx/rays', {
    size: [size, size],
    tint,
    alpha: 0.6,
    states: { turn: forever(to({ angle: [0, 360] }, turnMs, 'linear')) },
    state: 'turn',
    ...place,
  });
};

/** A sparkle that comes and goes every few seconds. */
export const glint = (size: number, look: Look = {}, everyMs = 5000): SourceNode =>
  sprite('fx/glint', {
    size: [size, size],
    states: {
      shine: forever(
        par(to({ scale: [0, 1] }, 260), to({ angle: [-40, 0] }, 260), to({ alpha: [0, 1] }, 120)),
        par(to({ scale: 0 }, 320, 'in'), to({ alpha: 0 }, 320, 'in')),
        wait(everyMs - 580),
      ),
    },
    state: 'shine',
    ...look,
  });

/**
 * Lets a node rise and sink by so many units, for ever: `sprite('ui/gift', { ...floating(6) })`. Neighbours begin at other points
 * of their way, from 0 to 1, or they would move as one: `floating(6, 3200, i / 5)`.
 */
export function floating(units: number, ms = 3200, phase = 0): Look {
  const half = ms / 2;
  const done = (phase % 1) * 2; // halves of the way
  const [from, via] = done < 1 ? [0, -units] : [-units, 0];
  const part = done % 1;
  const start = from + (via - from) * part;
  const way = [to({ y: [start, via] }, half * (1 - part), 'linear'), to({ y: from }, half, 'linear')];
  if (part > 0) way.push(to({ y: start }, half * part, 'linear'));
  return { states: { float: forever(...way) }, state: 'float' };
}

/** Music of a game, in `backgroundSound`: code switches it `on` and `off`. */
export const backgroundSound = (music: string): SourceNode =>
  container(
    { id: 'backgroundSound', size: [0, 0], states: { on: on('music', to({ playing: true })), off: on('music', to({ playing: false })) } },
    speaker('music', music, { loop: true, category: 'music' }),
  );

/** Picture and number side by side, such as a coin and an amount. */
export const withIcon = (icon: string, size: number, words: SourceNode, look: Look = {}): SourceNode =>
  row({ gap: size * 0.2, ...look }, sprite(icon, { size: [size, size] }), words);

/** Coins that run in a ring while something loads. */
export const spinner = (look: Look = {}): SourceNode =>
  container(
    { size: [130, 130], states: { turn: forever(to({ angle: [0, 360] }, 1600, 'linear')) }, state: 'turn', ...look },
    halo(190, '#ffd84a', { alpha: 0.5 }),
    Array.from({ length: 8 }, (_, i) => {
      const angle = (i / 8) * 2 * Math.PI;
      return sprite('ui/coin', { x: 46 * Math.cos(angle), y: 46 * Math.sin(angle), scale: 0.26 + i * 0.05 });
    }),
  );
