import { expect } from 'vitest';
import { test } from '../../../tools/browser-test.ts';
import type { RenderTargetNode } from '../nodes/render-target.ts';
import type { KeySource } from '../particles/write.ts';
import {
  byKind,
  clip,
  container,
  copy,
  fill,
  type Look,
  mesh,
  particles,
  type SourceNode,
  sprite,
  target,
  type TargetLook,
} from '../scenes/source.ts';
import { blends } from './render-states.ts';
import type * as Strip from './strip.ts';
import { bare, plain } from './testkit.ts';

declare const small: typeof Strip;

/** From a column on, so many wide; in both rows unless said. */
const at = (x: number, width: number, more: Look & TargetLook = {}): Look => ({ at: 'top left', x, size: [width, 2], ...more });
const upper = (x: number, width: number, more: Look = {}): Look => at(x, width, { size: [width, 1], ...more });
const [red, green, white, yellow] = ['#f00', '#0f0', '#fff', '#ff0'];

/** One that stays where it is. */
const particle = (x: number, look: Omit<KeySource, 'at'>): SourceNode =>
  particles({ at: 'top left', x, y: 1 }, { pictures: ['stripes'], initialParticleCount: 1, keys: [{ at: 0, ...look }, { at: 1 }] });

const scenes = {
  'a picture is cut off, not squeezed': [clip(at(1, 2), sprite('stripes', upper(-1, 4))), '.GB..... ........'],
  'also a mirrored one': [clip(at(1, 2), sprite('stripes', upper(0, 4, { angle: 180 }))), '.WB..... ........'],
  'what has faded away is not seen': [[fill(red, at(0, 2, { alpha: 0 })), fill(red, at(2, 2, { alpha: 0.5 }))], '..rr.... ..rr....'],
  'light adds up, and shadows multiply': [
    [
      fill(red, at(0, 4)),
      fill(green, upper(0, 2, { blend: 'add' })),
      fill(green, upper(2, 2, { blend: 'screen' })),
      fill(yellow, at(4, 4)),
      fill(green, upper(6, 2, { blend: 'multiply' })),
    ],
    'YYYYYYGG RRRRYYYY',
  ],
  'effects add up with those around': [
    container(at(0, 4, { brightness: 0.5 }), fill(white, upper(0, 2)), fill(white, upper(2, 2, { brightness: 2 }))),
    'wwWW.... ........',
  ],
  'a mask lets through where its picture is': [
    [sprite('hole', upper(2, 4, { id: 'hole', alpha: 0 })), fill(red, { mask: 'hole' })],
    '..R..R.. ........',
  ],
  // Every picture has a texture of its own here, so these two are on the same unit.
  'also what is drawn from the same unit': [
    [
      sprite('hole', upper(0, 4, { id: 'hole', alpha: 0 })),
      Array(7).fill(sprite('hole', { hidden: true })),
      sprite('stripes', upper(0, 4, { mask: 'hole' })),
    ],
    'R..W.... ........',
  ],
  'masks in masks let through what both do': [
    [
      sprite('hole', upper(0, 4, { id: 'a', alpha: 0 })),
      sprite('hole', upper(3, 4, { id: 'b', alpha: 0 })),
      container({ mask: 'a' }, fill(red, { mask: 'b' })),
    ],
    '...R.... ........',
  ],
  'a mesh lays its picture on its points': [mesh('stripes', [2, 1], [(x, y) => [1 - x, y]], upper(0, 4)), 'WBGR.... ........'],
  'a target fades as one picture': [
    target('t', at(0, 4, { alpha: 0.5 }), fill(red, at(0, 3)), fill(green, upper(2, 9))),
    'rrgg.... rrr.....',
  ],
  'a copy shows it again, also before it and cut off inside': [
    [copy('t', at(0, 3)), target('t', at(5, 3), clip(upper(1, 1), fill(green, at(-1, 3))))],
    '.G....G. ........',
  ],
  'a target in a target': [target('a', at(1, 6), target('b', at(1, 4), fill(red, upper(1, 1)))), '...R.... ........'],
  'a target makes one mask of several shapes': [
    [target('t', at(0, 8, { alpha: 0 }), fill(white, upper(0, 2)), fill(white, at(5, 1))), fill(green, { mask: 't' })],
    'GG...G.. .....G..',
  ],
  'a stencil divides what follows, also in a target': [
    [
      clip(at(1, 1), fill(white, at(-1, 4, { depthStencil: 'stencilNeverReplace' }))),
      fill(red, upper(0, 3, { depthStencil: 'stencilEqualKeep' })),
      fill(green, upper(0, 3, { depthStencil: 'stencilNotEqualKeep' })),
      target(
        't',
        at(4, 4),
        fill(white, upper(2, 1, { depthStencil: 'stencilAlwaysReplace', blend: 'disabledWriteMaskNone' })),
        fill(red, { depthStencil: 'stencilEqualKeep' }),
      ),
    ],
    'GRG...R. ........',
  ],
  'with depth, the first one stays': [
    container({ depthStencil: 'depthLess' }, fill(red, upper(0, 2)), fill(green, upper(1, 2))),
    'RRG..... ........',
  ],
  'without blending a picture replaces what is behind it, but only where it is seen': [
    [fill(red, upper(0, 6)), clip(at(0, 2), sprite('hole', upper(0, 4, { blend: 'disabled' })))],
    'W.RRRR.. ........',
  ],
  'any factors and functions blend': [
    [
      fill(white, upper(0, 2)),
      fill(green, upper(1, 1, { blend: { ...blends.add, blendFunction: 'ReverseSubtract', colorWriteMask: 7 } })),
      fill(white, upper(0, 1, { blend: { ...blends.disabled, colorWriteMask: 0 } })),
      fill(yellow, upper(1, 1, { blend: 'multiply' })),
      fill(red, upper(3, 1, { alpha: 0.5, blend: 'nonPremultAlphaBlend' })),
    ],
    'WR.r.... ........',
  ],
  'masks of the adding kind let through what any does': [
    byKind(
      'multiMask',
      { properties: { TextureName: 'hole' } },
      byKind('multiMask', { properties: { TextureName: 'hole', MaskPosition: { x: 1, y: 0 } } }, fill(red)),
    ),
    'RR.RR... ........',
  ],
  'a mask with hard edges, and one that is switched off': [
    byKind(
      'mask',
      { properties: { TextureName: 'hole', MaskScale: { x: 2, y: 2 }, MaskNearest: true } },
      byKind('mask', { properties: { TextureName: 'hole', MaskEnable: false } }, fill(red)),
    ),
    'RR....RR RR....RR',
  ],
  'a mesh repeats a texture that wraps': [
    mesh('stripes', [1, 1], [(x, y) => [x, y, 2 * x - 0.5, y]], upper(0, 8, { sampler: 'wrap' })),
    'BWRGBWRG ........',
  ],
  'points and what they show move apart': [
    mesh(
      'stripes',
      [1, 1],
      [(x, y) => [x, y], (x, y) => [x + 2, y, 1 - x, y]],
      upper(0, 4, { properties: { EndPosition: 1, AmountPosition: 0.5, EndUv: 1, AmountUv: 1 } }),
    ),
    '....WBGR ........',
  ],
  'a texture shows a part of itself, and grows only if it may': [
    byKind(
      'copy',
      upper(0, 8, {
        properties: { TextureName: 'stripes', SourceFrame: { x: 1, y: 0, width: 2, height: 1 }, StretchDirection: 'downOnly' },
      }),
    ),
    '...GB... ........',
  ],
  'a target can be a window on its parent': [
    target('t', at(2, 3, { properties: { CoordinateSystem: 'World' } }), sprite('stripes', upper(0, 4))),
    '..BW.... ........',
  ],
  'a node may keep out of the scale of its parent': [
    container(
      at(0, 2, { x: 1, scale: 2, pivot: 'top left' }),
      byKind('inheritance', { properties: { InheritanceFlags: 1 } }, fill(red, upper(1, 1))),
    ),
    '..R..... ........',
  ],
  'a skin lies between its bones': [
    byKind(
      'skinnedMesh',
      {
        skin: {
          picture: 'stripes',
          indices: [0, 1, 2, 2, 1, 3],
          vertices: [0, 1, 2, 3].map((i) => ({
            uv: { x: i & 1, y: i >> 1 },
            bones: [0, 1].map((boneIndex) => ({ boneIndex, weight: 0.5, position: { x: 4 * (i & 1), y: i >> 1 } })),
          })),
        },
      },
      container(at(1, 1), container(at(2, 1))),
    ),
    '..RGBW.. ........',
  ],
  'nearest pixels stay square': [sprite('stripes', upper(0, 8, { sampler: 'nearest' })), 'RRGGBBWW ........'],
  'a culled back is not seen, on the screen or in a target': [
    container(
      { cull: 'Back' },
      fill(red, upper(0, 1)),
      mesh('stripes', [1, 1], [(x, y) => [1 - x, y]], upper(1, 4)),
      target('t', at(6, 1), fill(green, { cull: 'Back' })),
    ),
    'R.....G. ......G.',
  ],
  'colours are added by tint or offset': [
    [sprite('stripes', upper(0, 4, { tint: green, textureFunction: 'Add' })), sprite('stripes', upper(4, 4, { colorOffset: green }))],
    'YGCWYGCW ........',
  ],
  'a particle has its own place, size, angle and colour': [
    particle(3, { size: { x: 1, y: 2 }, rotate: 180, color: yellow }),
    '.Y.GR... .Y.GR...',
  ],
  'it is cut off, not squeezed': [clip(at(1, 2), particle(1, { size: { x: 1, y: 2 } })), '.GB..... .GB.....'],
  'it turns, fades and takes colours with what it lies in': [
    container(at(2, 4, { angle: 180, tint: green }), particle(2, { size: { x: 1, y: 2 }, color: '#ffffff80' })),
    '..g.g... ..g.g...',
  ],
} as const;

const versions = ['webgl2', 'webgl'] as const;

test.for(versions)('scenes look as they say with %s, also after the card has lost them', async (version, { browser }) => {
  const page = await bare(browser);
  const seen: Record<string, string> = {};
  for (const [name, [nodes]] of Object.entries(scenes))
    seen[name] = await page.evaluate(
      ({ root, version }) => {
        const { renderer, look } = small.strip(root, version);
        look(); // particles begin when their node is on the screen
        const [first, again] = [look(), (renderer.restore(), look())];
        return again === first ? first : `${first}, then ${again}`;
      },
      { root: plain(container({}, nodes)), version },
    );
  expect(seen).toEqual(Object.fromEntries(Object.entries(scenes).map(([name, [, look]]) => [name, look])));
});

test('a target draws always, once, or over what it has; a card that has lost it draws it again', async ({ browser }) => {
  const dot = fill(red, upper(0, 1, { id: 'dot' }));
  const root = container(
    {},
    target('always', at(0, 2), dot),
    target('once', at(3, 2, { mode: 'once' }), dot),
    target('keeps', at(6, 2, { keeps: true }), dot),
  );
  const seen = await (
    await bare(browser)
  ).evaluate((root) => {
    const { game, renderer, look } = small.strip(root);
    const targets = game.screen.children[0]!.children as readonly RenderTargetNode[];
    const move = (x: number) => targets.forEach((one) => (one.find('dot')!.x = x));
    const steps = [() => {}, () => move(1), () => targets[1]!.invalidate(), () => targets[2]!.clear(), () => (move(0), renderer.restore())];
    return steps.map((step) => (step(), look().slice(0, 8)));
  }, plain(root));
  expect(seen).toEqual(['R..R..R.', '.R.R..RR', '.R..R.RR', '.R..R..R', 'R..R..R.']);
});

test('a frame is drawn only when something has changed that is seen', async ({ browser }) => {
  const root = container({}, sprite('stripes', upper(0, 4, { id: 'seen' })), fill(red, { id: 'other' }));
  const drawn = await (
    await bare(browser)
  ).evaluate((root) => {
    const { game, gl, renderer, look } = small.strip(root);
    const [seen, other] = [game.screen.find('seen') as RenderTargetNode, game.screen.find('other')!];
    let calls = 0;
    gl.drawElements = () => void calls++;
    const steps = {
      first: () => {},
      still: () => {},
      moved: () => (seen.x = 1),
      hidden: () => (other.visible = false),
      movedUnseen: () => (other.x = 1),
      newPixels: () => seen.shown!.texture.changed(),
      resized: () => renderer.resize(game.screen, gl.canvas),
    };
    return Object.entries(steps).flatMap(([name, step]) => ((calls = 0), step(), look(), calls ? [name] : []));
  }, plain(root));
  expect(drawn).toEqual(['first', 'moved', 'hidden', 'newPixels', 'resized']);
});

test('pictures that have come are sent one by one while nothing else is to be drawn', async ({ browser }) => {
  const sent = await (
    await bare(browser)
  ).evaluate(
    (root) => {
      const { game, gl, look, load } = small.strip(root);
      let count = 0;
      look();
      const send = gl.texImage2D.bind(gl) as (...args: unknown[]) => void;
      gl.texImage2D = (...args: unknown[]) => (count++, send(...args));
      load('stripes');
      load('hole');
      const after = (change: () => void) => (change(), look(), count);
      return [after(() => {}), after(() => (game.screen.find('dot')!.x = 1)), after(() => {}), after(() => {})];
    },
    plain(container({}, fill(red, at(0, 1, { id: 'dot' })))),
  );
  expect(sent).toEqual([1, 1, 2, 2]);
});

test('the card forgets a texture that nobody shows for a while, and gets it again', async ({ browser }) => {
  const root = container({}, sprite('stripes', upper(0, 4, { id: 'stripes' })), fill(red, at(6, 1, { id: 'dot' })));
  const seen = await (
    await bare(browser)
  ).evaluate((root) => {
    let [now, forgotten] = [0, 0];
    performance.now = () => now;
    const { game, gl, look } = small.strip(root);
    const [stripes, dot] = [game.screen.find('stripes')!, game.screen.find('dot')!];
    gl.deleteTexture = () => void forgotten++;
    const shownAfter = (minutes: number, isVisible: boolean) => {
      now += minutes * 60_000;
      stripes.visible = isVisible;
      dot.alpha = 1 - dot.alpha / 2; // a frame in which nothing changes isn't drawn
      return [look().slice(0, 4), forgotten];
    };
    return [shownAfter(0, true), shownAfter(1, false), shownAfter(1, false), shownAfter(1, true)];
  }, plain(root));
  expect(seen).toEqual([
    ['RGBW', 0],
    ['....', 0],
    ['....', 1],
    ['RGBW', 1],
  ]);
});
