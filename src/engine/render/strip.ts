import { Game } from '../game/game.ts';
import { compileScene } from '../scenes/compile.ts';
import { SceneFile } from '../scenes/scene-file.ts';
import { scene, type SourceNode } from '../scenes/source.ts';
import type { Gl } from './gl.ts';
import { Renderer } from './renderer.ts';
import { pictureOf, Texture, unsent } from './texture.ts';

/** For the tests of the renderer: colours by their letters, and which of red, green and blue they have. Half of one is a small letter. */
const letters: Readonly<Record<string, string>> = {
  '000': '.',
  '200': 'R',
  '020': 'G',
  '002': 'B',
  '220': 'Y',
  '222': 'W',
  '022': 'C',
  '100': 'r',
  '010': 'g',
  '001': 'b',
  '110': 'y',
  '111': 'w',
};

const pictures = {
  stripes: [255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255],
  hole: [255, 255, 255, 255, 0, 0, 0, 0, 0, 0, 0, 0, 255, 255, 255, 255],
};

/** A screen of 8 by 2 pixels, one for each unit, that shows a scene. */
export function strip(source: SourceNode, version: 'webgl2' | 'webgl' = 'webgl2') {
  const canvas = Object.assign(document.createElement('canvas'), { width: 8, height: 2 });
  const gl = canvas.getContext(version, { alpha: false, antialias: false, depth: false, preserveDrawingBuffer: true }) as Gl;
  const game = new Game();
  const picture = (name: keyof typeof pictures) => pictureOf(new Texture({ width: 4, height: 1, data: Uint8Array.from(pictures[name]) }));
  Object.assign(game, { content: { picture } });
  game.screen.place(0, 0, 8, 2);
  game.screen.add(new SceneFile(compileScene(scene('strip', source)), 'strip').create(game));
  const renderer = new Renderer(gl, game.stage);
  renderer.resize(game.screen, canvas);

  /** Plays a frame, and tells what is seen: the upper row, a blank, the lower one. */
  const look = () => {
    game.frame(16);
    renderer.draw();
    const bytes = new Uint8Array(64);
    gl.readPixels(0, 0, 8, 2, gl.RGBA, gl.UNSIGNED_BYTE, bytes);
    if (gl.getError()) throw new Error('The graphics card has refused a call.');
    const letter = (at: number) => letters[[0, 1, 2].map((i) => Math.round(bytes[at + i]! / 128)).join('')] ?? '?';
    return [32, 0].map((row) => Array.from({ length: 8 }, (_, x) => letter(row + x * 4)).join('')).join(' ');
  };
  /** A picture has come that isn't shown yet. */
  const load = (name: keyof typeof pictures) => void unsent.add(picture(name).texture);
  return { game, gl, renderer, look, load };
}
