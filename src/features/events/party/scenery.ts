/** What all screens of the party are made of. */

import {
  type Child,
  column,
  container,
  forever,
  full,
  holder,
  type Look,
  scene,
  type SceneSource,
  type SourceNode,
  sprite,
  type States,
  to,
} from '../../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { openingBox } from '../../../framework/look/box.ts';
import { closeButton } from '../../../framework/look/buttons.ts';
import { halo, landscape } from '../../../framework/look/parts.ts';
import { arriving, bulbs } from '../../../framework/look/popups.ts';
import { card, type Theme } from '../../../framework/look/theme.ts';
import { disco, type PodType } from './theme.ts';

const sweep = (tint: string, x: number, from: number, to_: number, ms: number): SourceNode =>
  sprite('VuzuRorOvaze/beam', {
    at: 'top',
    x,
    y: -10,
    size: [300, 760],
    tint,
    alpha: 0.5,
    blend: 'add',
    pivot: 'top',
    states: { sweep: forever(to({ angle: [from, to_] }, ms, 'linear'), to({ angle: from }, ms, 'linear')) },
    state: 'sweep',
  });

/** Beams that sweep through the disco. */
export const danceFloor: SourceNode = container(
  {},
  landscape('VuzuRorOvaze/disco'),
  sweep('#ff5ad0', -420, -22, 14, 3400),
  sweep('#4ad8ff', 0, 24, -20, 4300),
  sweep('#ffd24a', 430, -12, 24, 3800),
);

/** A pod that opens, for `showPod`. */
export const podScene = (type: PodType): SceneSource =>
  scene(
    `VuzuRorOvaze/Pods/scenePod${type}.object`,
    container(
      { size: [220, 220], fit: 1 },
      openingBox(
        'gift',
        220,
        { art: `VuzuRorOvaze/pod-${type.toLowerCase()}`, sounds: 'VuzuRorOvaze', glow: disco.glow },
        sprite('ui/coins-4', { size: full, stretch: 'fit' }),
      ),
      holder('podArt', { size: full }),
    ),
  );

interface PartyPopup {
  readonly size: readonly [width: number, height: number];
  /** On an upright screen. */
  readonly tall?: readonly [width: number, height: number];
  readonly title: string;
  readonly theme?: Theme;
  readonly close?: string | false;
  readonly states?: States;
}
/** A popup with lamps round its frame. Its children follow each other from top to bottom. */
export const partyPopup = (
  path: string,
  { size, tall, title, theme = disco, close = 'closeBtn', states = {} }: PartyPopup,
  ...children: Child[]
): SceneSource =>
  scene(
    path,
    container(
      { size, fit: 0.92, ...(tall && { upright: { size: tall } }), states: { ...arriving('ribbon', 'content'), ...states } },
      themedFrame(
        theme,
        sprite('VuzuRorOvaze/disco', { size: full, stretch: 'pan', alpha: 0.45 }),
        halo(size[0] * 0.8, theme.glow, { at: 'top', y: -60, alpha: 0.5 }),
      ),
      tall
        ? [container({ upright: { gone: true } }, bulbs(size)), container({ gone: true, upright: { gone: false } }, bulbs(tall))]
        : bulbs(size),
      column({ id: 'content', size: full, margin: [32, 66, 32, 28], gap: 14 }, children),
      // Above the content's rays, and beside the button that closes.
      themedRibbon(theme, title, {
        at: 'top',
        y: -46,
        size: [Math.min(620, size[0] - 90), 88],
        ...(tall && { upright: { size: [Math.min(620, tall[0] - 130), 88] } }),
      }),
      close !== false && closeButton(close),
    ),
  );

/** Where one item of a reward stands. */
export const skuView = (folder: string, size = 92): SceneSource =>
  scene(
    `VuzuRorOvaze/${folder}/sceneSkuView.object`,
    container(
      { id: 'rewardSkuView', size: [size, size] },
      card(disco, { edge: 'gold' }),
      holder('rewardSkuViewHolder', { size: full, margin: size * 0.1 }),
    ),
  );

/** A caption in a dark pill. */
export const pill = (words: SourceNode, look: Look): SourceNode => container(look, sprite('ui/field', { size: full }), words);
