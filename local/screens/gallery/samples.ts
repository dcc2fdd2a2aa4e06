import type { Assets } from '../../../src/engine/content/assets.ts';
import { blocksOf } from '../../../src/engine/content/compressed.ts';
import type { Game } from '../../../src/engine/game/game.ts';
import { pictureOf, Texture, type TextureSource } from '../../../src/engine/render/texture.ts';
import { cell, figures } from './letters.scene.ts';

function drawn(width: number, height: number, draw: (pen: CanvasRenderingContext2D) => void): TextureSource {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  draw(canvas.getContext('2d')!);
  return canvas;
}

/** Three rows of figures: their outlines, their faces, and their distances from the edge. */
const font = () =>
  drawn(cell.width * figures.length, cell.height * 3, (pen) => {
    Object.assign(pen, { font: '900 50px sans-serif', textAlign: 'center', lineJoin: 'round', lineWidth: 8, strokeStyle: '#fff' });
    const gold = pen.createLinearGradient(0, cell.height + 12, 0, cell.height + 52);
    ['#fffbd0', '#ffd040', '#f08010'].forEach((color, i) => gold.addColorStop(i / 2, color));
    for (const [i, figure] of [...figures].entries()) {
      const x = (i + 0.5) * cell.width;
      pen.strokeText(figure, x, 50);
      Object.assign(pen, { fillStyle: gold }).fillText(figure, x, cell.height + 50);
      Object.assign(pen, { fillStyle: '#fff', filter: 'blur(2.5px)' }).fillText(figure, x, 2 * cell.height + 50);
      pen.filter = 'none';
    }
  });

const checks = () =>
  drawn(8, 8, (pen) => {
    for (let i = 0; i < 64; i++)
      Object.assign(pen, { fillStyle: ((i >> 5) + (i >> 2)) % 2 ? '#ffd040' : '#e0306a' }).fillRect(i & 7, i >> 3, 1, 1);
  });

/** Red and green rise and fall, and meet again at the edges. */
const waves = () =>
  drawn(64, 64, (pen) => {
    const wave = (at: number) => 128 + 127 * Math.sin((at * Math.PI) / 32);
    for (let i = 0; i < 64 * 64; i++) Object.assign(pen, { fillStyle: `rgb(${wave(i >> 6)} ${wave(i)} 0)` }).fillRect(i & 63, i >> 6, 1, 1);
  });

/** A ball of 16 by 16 blocks with one colour each, in a form that this card reads; its alpha is a second texture. */
function compressed(keys: readonly string[]): TextureSource {
  const isEtc = keys.includes('image/etc1');
  if (!isEtc && !keys.includes('image/s3tc')) return checks();
  const block = (red: number, green: number, blue: number) =>
    isEtc ? [red * 17, green * 17, blue * 17, 0, 0, 0, 0, 0] : [(green << 7) | (blue << 1), (red << 4) | (green >> 1), 0, 0, 0, 0, 0, 0];
  const texture = (at: (x: number, y: number) => number[]) =>
    blocksOf(isEtc ? 0x8d64 : 0x83f0, 64, 64, Uint8Array.from(Array.from({ length: 256 }, (_, i) => at(i & 15, i >> 4)).flat()));
  return { ...texture((x, y) => block(15, y, x)), alphas: texture((x, y) => block(0, Math.hypot(x - 7.5, y - 7.5) < 8 ? 15 : 0, 0)) };
}

/** The game's assets, and some kinds that it has none of. */
export function withSamples({ content }: Game): Assets {
  const sources = { font: font(), checks: checks(), waves: waves(), compressed: compressed(content.downloads.compressedTextures) };
  const samples = new Map(Object.entries(sources).map(([name, source]) => [`sample/${name}`, pictureOf(new Texture(source))]));
  return { ...content.in('Common'), picture: (name) => samples.get(name) ?? content.picture(name) };
}
