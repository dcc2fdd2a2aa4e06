/*
 * Checks the reading of scene files against one small compiled scene and against files put
 * together number by number. The first tests pin down the record sizes and the packed form, the
 * next one damages the compiled scene in many ways, and the rest cover single rules of the format
 * and the wording of errors. The compiled scene is shared, so tests work on copies of its bytes.
 */
import { zlibSync } from 'fflate';
import { expect, test, vi } from 'vitest';
import { Random } from '../../runtime/random.ts';
import { Game } from '../game/game.ts';
import { compileScene } from './compile.ts';
import { BadScene, readScene } from './file.ts';
import { sections } from './records.ts';
import { SceneFile } from './scene-file.ts';
import { container, forever, list, looks, on, raise, scene, sprite, to } from './source.ts';
import { float, HandWrittenScene, sceneFile, section } from './testkit.ts';

const path = 'Test/sceneJar@.object';
/**
 * Has states, a repeat, a change of another node, looks, a list and an upright place, so that
 * damage can hit many sorts of records.
 */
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

// The sizes are fixed by the format. A field added to a record, removed or given another width
// shows up here, and so does a change in the order of the sections.
test('records are as long as the tools that share the format expect', () => {
  const lengths = Object.entries(sections).map(([name, { id, of }]) => [name, id, of.size] as const);
  // Sections with an id of 100 or more are left out of the comparison.
  expect(lengths.filter(([, id]) => id < 100).map(([name, , size]) => `${name} ${size}`)).toEqual([
    'blend 8',
    'sampler 4',
    'rasterizer 12',
    'depthStencil 20',
    'renderPass 12',
    'textureOutput 12',
    'repeat 8',
    'timed 8',
    'timedRepeat 12',
    'empty 4',
    'hitTester 12',
    'addSkeletonAnimation 24',
    'setSkeletonAnimation 24',
    'method 12',
    'parallel 4',
    'sequence 4',
    'easedSequence 12',
    'discrete 12',
    'linear 16',
    'rule 16',
    'transition 12',
    'signal 20',
    'onEnter 8',
    'onEntering 8',
    'onTransition 8',
    'namedAction 12',
    'spriteFrame 48',
    'sprite 12',
    'glyphFrame 32',
    'textureSheet 8',
    'meshVertex 16',
    'boneVertex 16',
    'skinnedVertex 12',
    'polyline 8',
    'parentModel 8',
    'lightMap 12',
    'layoutElement 8',
    'layoutContent 8',
    'textEditor 20',
    'imageHitTester 16',
    'imageHitTesterAction 8',
    'particleBlendPosition 8',
    'particleMagneticPoint 8',
    'blendNode 8',
    'twoBoneIk 12',
    'threeBoneIk 16',
    'physicsPolygonShape 72',
    'physicsEdgeShape 40',
    'physicsFixtureDef 28',
    'physicsBodyDef 52',
    'physicsBodyBinding 20',
    'physicsDistanceJointDef 32',
    'physicsFrictionJointDef 28',
    'physicsMotorJointDef 28',
    'physicsPrismaticJointDef 56',
    'physicsPulleyJointDef 40',
    'physicsRevoluteJointDef 48',
    'physicsRopeJointDef 24',
    'physicsWeldJointDef 32',
    'physicsWheelJointDef 48',
    'physicsJointBinding 28',
    'particleLayerLegacy 28',
    'particleKeyFrame 80',
    'particleLayer 40',
    'particleLayer2 32',
    'particleKeyFrame2 76',
    'nodeType 12',
  ]);
});

test('a file whose body is packed says the same', () => {
  // The first 28 bytes are the header, which stays unpacked; only what follows is compressed.
  const packed = zlibSync(jar.slice(28));
  const file = new Uint8Array(28 + packed.length);
  file.set(jar.slice(0, 28));
  file.set(packed, 28);
  const header = new DataView(file.buffer);
  // Offset 4 marks the body as packed, and offset 8 holds its packed length.
  header.setUint32(4, 1, true);
  header.setUint32(8, packed.length, true);
  expect(readScene(file, path)).toEqual(readScene(jar, path));
});

test('a broken file is an error that names it, or a whole scene, but never an endless loop', () => {
  vi.spyOn(console, 'warn').mockReturnValue(); // names of states that no longer fit
  const game = new Game();
  game.content = { picture: () => undefined } as never;
  // The fixed seed makes every run damage the same bytes, so a failure can be repeated.
  const random = new Random(7);
  // Three sorts of damage: files cut off at 40 lengths from zero up, files with a few bytes
  // overwritten, and one file of pure noise.
  const broken = [
    ...Array.from({ length: 40 }, (_, i) => jar.slice(0, (jar.length * i) / 40)),
    ...Array.from({ length: 2000 }, () => {
      const bytes = jar.slice();
      // The loop includes 0, so at least one byte is written in each copy.
      for (let i = random.next(4); i >= 0; i--) bytes[random.next(bytes.length)] = random.next(256);
      return bytes;
    }),
    Uint8Array.from({ length: 500 }, () => random.next(256)),
  ];
  const messages = broken.flatMap((bytes) => {
    try {
      // The scene is also built, not just read, since some damage may show only then.
      new SceneFile(bytes, path).create(game).dispose();
      return [];
    } catch (error) {
      // An error of another class gets a prefix of its own, so it fails the last check and shows
      // its text there.
      return [error instanceof BadScene ? error.message : `not expected: ${error}`];
    }
  });
  // Only 40 files are cut off, so more messages than that prove that overwritten bytes or noise
  // are noticed too.
  expect(messages.length).toBeGreaterThan(40);
  expect(messages.filter((message) => !message.startsWith(`Failed to read/build scene ${path}: `))).toEqual([]);
});

/**
 * Each section is a list of 32-bit integers: its id, its size in bytes and its content.
 */
const fileOf = (...sections: readonly (readonly number[])[]) =>
  sceneFile(new Uint8Array(Int32Array.from(sections.flat()).buffer), sections.length);

test('a text ends at a NUL, and one that has no bytes is empty', () => {
  // After the count of 4, each text is a pair of length and offset into the bytes. The size is 36,
  // for the count and 8 numbers of 4 bytes each.
  const texts = [section.texts, 36, 4, /* "ab" */ 4, 0, /* none */ -3, 0, /* past the end */ 9, 4, /* beyond U+FFFF */ 4, 4];
  // The numbers are little-endian, so the first reads as a, b, NUL, c, and the text ends after two
  // of its four bytes. The second holds the four UTF-8 bytes of the emoji.
  expect(readScene(fileOf(texts, [section.bytes, 12, 8, 0x63_00_62_61, 0x80_98_9f_f0 | 0]), path).texts).toEqual(['ab', '', '', '😀']);
});

test('a later section replaces an earlier one, but actions add up, and unknown or empty sections are passed', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const [int, wait] = [(value: number) => [section.int, 8, 1, value], (ms: number) => [section.empty, 8, 1, ms]];
  // The wait of -1 comes back as 4294967295, because durations are read as unsigned.
  const { int: ints, actions } = readScene(fileOf(int(1), wait(5), [999, 8, 1, 0], [section.float, 0], int(2), wait(-1)), path);
  expect([ints, actions]).toMatchObject([[2], [{ duration: 5 }, { duration: 4294967295 }]]);
  expect(String(warn.mock.calls)).toContain('SectionData: section size == 0');
});

test('a node whose type has no list of properties reads none', () => {
  const file = new HandWrittenScene();
  file.node('container', { Id: 'lost' });
  // No list has the index 999, so the node finds no property names and the `Id` written above is
  // not read.
  file.begin(section.nodeType).records.push([0, 999, 999]);
  expect(file.open().root.id).toBe('');
});

/**
 * The size of 88 covers the count and 21 fields of 4 bytes each: 14 zeros, the flow, a 1, the gap
 * and 4 zeros.
 */
const place = (flow: number, gap: number) => [section.place, 88, 1, ...Array(14).fill(0), flow, 1, float(gap), 0, 0, 0, 0];
// In the second case byte 4 is set to 1, which declares a plain body to be packed, so that
// unpacking it fails.
test.each([
  ['header: The body unpacks to more than', sceneFile(new Uint8Array(40_000_000), 1, true)],
  ['header: invalid zlib data', Uint8Array.from(fileOf([section.int, 8, 1, 1]), (byte, i) => (i === 4 ? 1 : byte))],
  ['It has a table of texts, but no section with their bytes', fileOf([section.texts, 12, 1, 1, 0])],
  ['place 0: Its flow is 7', fileOf(place(7, 0))],
  ['place 0: It has NaN where a number should be', fileOf(place(0, NaN))],
])('bad input is named with its place: %s', (says, bytes) => {
  // `toThrow` with a text looks for a part of the message, so each case names only its beginning.
  // Opening the file has to be enough for the error; no scene is built.
  expect(() => new SceneFile(bytes, path)).toThrow(`${path}: ${says}`);
});
