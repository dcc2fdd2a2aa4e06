import { zlibSync } from 'fflate';
import { expect, test, vi } from 'vitest';
import { Random } from '../../runtime/random.ts';
import { Game } from '../game/game.ts';
import { compileScene } from './compile.ts';
import { BadScene, readScene } from './file.ts';
import { sections } from './records.ts';
import { SceneFile } from './scene-file.ts';
import { container, forever, list, looks, on, raise, scene, sprite, to } from './source.ts';

const path = 'Test/sceneJar@.object';
const jar = compileScene(
  scene(
    path,
    container(
      { states: { show: [to({ alpha: [0, 1], tint: '#ff0000' }, 100), raise('shown'), forever(on('coin', to({ y: 5 }, 50)))] } },
      looks({ id: 'jar' }, { empty: sprite('a'), full: sprite('b') }),
      list('list', {}, sprite('ui/coin', { id: 'coin', at: 'top', upright: { at: 'left' } })),
    ),
  ),
);

test('records are as long as the tools that share the format expect', () => {
  const lengths = Object.entries(sections).map(([name, { id, of }]) => [name, id, of.size] as const);
  expect(lengths.filter(([, id]) => id < 100).map(([name, , size]) => `${name} ${size}`)).toEqual(
    // prettier-ignore
    ['blend 8', 'sampler 4', 'rasterizer 12', 'depthStencil 20', 'renderPass 12', 'textureOutput 12', 'repeat 8', 'timed 8',
     'timedRepeat 12', 'empty 4', 'hitTester 12', 'addSkeletonAnimation 24', 'setSkeletonAnimation 24', 'method 12', 'parallel 4',
     'sequence 4', 'easedSequence 12', 'discrete 12', 'linear 16', 'rule 16', 'transition 12', 'signal 20', 'onEnter 8',
     'onEntering 8', 'onTransition 8', 'namedAction 12', 'spriteFrame 48', 'sprite 12', 'glyphFrame 32', 'textureSheet 8',
     'meshVertex 16', 'boneVertex 16', 'skinnedVertex 12', 'polyline 8', 'parentModel 8', 'lightMap 12', 'layoutElement 8',
     'layoutContent 8', 'textEditor 20', 'imageHitTester 16', 'imageHitTesterAction 8', 'nodeType 12'],
  );
});

test('a file whose body is packed says the same', () => {
  const packed = zlibSync(jar.slice(28));
  const file = new Uint8Array(28 + packed.length);
  file.set(jar.slice(0, 28));
  file.set(packed, 28);
  const header = new DataView(file.buffer);
  header.setUint32(4, 1, true);
  header.setUint32(8, packed.length, true);
  expect(readScene(file, path)).toEqual(readScene(jar, path));
});

test('a broken file is an error that names it, or a whole scene, but never an endless loop', () => {
  vi.spyOn(console, 'warn').mockReturnValue(); // names of states that no longer fit
  const game = new Game();
  game.content = { picture: () => undefined } as never;
  const random = new Random(7);
  const broken = [
    ...Array.from({ length: 40 }, (_, i) => jar.slice(0, (jar.length * i) / 40)),
    ...Array.from({ length: 2000 }, () => {
      const bytes = jar.slice();
      for (let i = random.next(4); i >= 0; i--) bytes[random.next(bytes.length)] = random.next(256);
      return bytes;
    }),
    Uint8Array.from({ length: 500 }, () => random.next(256)),
  ];
  const messages = broken.flatMap((bytes) => {
    try {
      new SceneFile(bytes, path).create(game).dispose();
      return [];
    } catch (error) {
      return [error instanceof BadScene ? error.message : `not expected: ${error}`];
    }
  });
  expect(messages.length).toBeGreaterThan(40);
  expect(messages.filter((message) => !message.startsWith(`Failed to read/build scene ${path}: `))).toEqual([]);
});
