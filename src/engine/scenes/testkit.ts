/** Files put together byte by byte from the tables of their formats, as another tool would. Nothing here uses the game's writers. */

import { crc32, deflateSync } from 'node:zlib';
import { Game } from '../game/game.ts';
import { valueTypes } from '../nodes/values.ts';
import type { Picture } from '../render/texture.ts';
import { Typefaces } from '../text/typeface.ts';
import { type Kind, kindNames } from './kinds.ts';
import { SceneFile } from './scene-file.ts';

/**
 * Int32Array wraps modulo 2³² and drops fractions: a CRC above 0x7fffffff keeps its bits, but 0.5
 * would become 0, so fractional values go through float() first.
 */
const words = (numbers: readonly number[]) => Buffer.from(Int32Array.from(numbers).buffer);
/** The word that holds this float. */
export const float = (value: number): number => new Int32Array(Float32Array.of(value).buffer)[0]!;

export const section = {
  lists: 1,
  texts: 2,
  bytes: 3,
  blend: 4,
  rasterizer: 6,
  repeat: 8,
  timed: 9,
  empty: 11,
  hitTesterAction: 12,
  method: 15,
  parallel: 16,
  sequence: 17,
  sequenceEx: 18,
  discrete: 19,
  linear: 20,
  renderPass: 21,
  textureOutput: 22,
  nodeType: 23,
  signal: 24,
  rule: 25,
  spriteFrame: 26,
  sprite: 27,
  glyphFrame: 28,
  textureSheet: 29,
  meshVertex: 30,
  boneVertex: 31,
  skinnedVertex: 32,
  polyline: 33,
  parentModel: 34,
  layoutElement: 36,
  layoutContent: 37,
  textEditor: 38,
  hitTester: 39,
  hitTesterBinding: 40,
  onEnter: 41,
  onEntering: 42,
  transition: 43,
  onTransition: 44,
  actionBinding: 45,
  interpolate: 100,
  target: 101,
  state: 102,
  property: 103,
  node: 105,
  int: 106,
  float: 107,
  vector: 108,
  size: 110,
  rectangle: 111,
  colorF: 112,
  place: 113,
  mesh: 117,
  skinnedMesh: 118,
  glyphMap: 119,
  renderState: 122,
};

/** `[type, …numbers]` for all that isn't a flag, a float or a text. */
export type Given = boolean | number | string | readonly ['INT' | 'COLOR' | 'VECTOR_2D' | 'SIZE' | 'RECTANGLE' | 'COLORF', ...number[]];

/**
 * Collects a scene as plain numbers and encodes nothing until bytes(). The building methods answer
 * indices that later calls take, so children, actions and states have to be made before whatever
 * refers to them.
 */
export class HandWrittenScene {
  readonly #texts: string[] = [];
  readonly #lists: (readonly number[])[] = [];
  readonly #sections: { id: number; records: (readonly number[])[] }[] = [];
  /**
   * Runs on across the sections of all action kinds, unlike the places from add(), which start at
   * 0 in each section.
   */
  #actions = 0;

  /**
   * Equal texts aren't merged: each call takes a new index.
   */
  text = (text: string): number => this.#texts.push(text) - 1;
  list = (...numbers: readonly number[]): number => this.#lists.push(numbers) - 1;

  /** Adds a record to the last section of its id, and answers its place there. */
  add(id: number, ...record: readonly number[]): number {
    // After begin() has opened another section of the same id, records go to that one and their
    // places start from 0 again.
    const known = this.#sections.findLast((section) => section.id === id) ?? this.begin(id);
    return known.records.push(record) - 1;
  }
  begin(id: number) {
    this.#sections.push({ id, records: [] });
    return this.#sections.at(-1)!;
  }

  /**
   * Stores the value in the pool of its type and answers where. A plain number is always a FLOAT,
   * even a whole one; an integer has to come as ['INT', 5].
   */
  value(given: Given): [type: number, index: number] {
    const code = (type: string) => valueTypes.indexOf(type as never);
    if (typeof given === 'string') return [code('STRING'), this.text(given)];
    if (typeof given === 'boolean') return [code('BOOL'), this.add(section.int, Number(given))];
    if (typeof given === 'number') return [code('FLOAT'), this.add(section.float, float(given))];
    const [type, ...numbers] = given;
    const pools = { INT: 'int', COLOR: 'int', VECTOR_2D: 'vector', SIZE: 'size', RECTANGLE: 'rectangle', COLORF: 'colorF' } as const;
    // Vectors and COLORF are kept as float bits, while SIZE and RECTANGLE stay whole numbers. INT
    // and COLOR share a pool with the booleans.
    return [code(type), this.add(section[pools[type]], ...(type === 'VECTOR_2D' || type === 'COLORF' ? numbers.map(float) : numbers))];
  }
  /** The two lists of a method or rule. */
  parameters(...given: readonly Given[]): [types: number, values: number] {
    // Indices count within each pool, so they mean nothing without the type beside them: in a new
    // scene, (true, 5) gives the values 0 and 0, told apart only by BOOL and FLOAT.
    const values = given.map((one) => this.value(one));
    return [this.list(...values.map(([type]) => type)), this.list(...values.map(([, index]) => index))];
  }

  node(kind: Kind, properties: Readonly<Record<string, Given>> = {}, ...children: readonly number[]): number {
    const values = Object.values(properties).map((given) => this.value(given));
    const types = Object.keys(properties).map((name, i) => this.add(section.property, this.text(name), values[i]![0]));
    // Every node gets a node type of its own, even if another has the same kind and properties.
    const type = this.add(section.nodeType, kindNames.indexOf(kind), this.list(...types), -1);
    // The first list holds places within the node type, not within the property section: if the
    // two properties were added as 3 and 4, the type lists 3, 4 and the node lists 0, 1.
    return this.add(section.node, type, this.list(...types.keys()), this.list(...values.map(([, index]) => index)), this.list(...children));
  }

  /** Each in a section of its own, so that they are counted as they come. */
  action(id: number, ...record: readonly number[]): number {
    // With linear, method, linear, a shared linear section would put the third action ahead of the
    // second in the file, and the numbers answered here would no longer match.
    this.begin(id).records.push(record);
    return this.#actions++;
  }
  /**
   * Ties the action to a property or method name of the node, and hands its number back so that
   * calls can be nested in sequence().
   */
  on(node: number, name: string, action: number): number {
    this.add(section.target, action, node, this.text(name));
    return action;
  }
  set = (node: number, name: string, to: Given, ms = 0): number =>
    this.on(node, name, this.action(section.discrete, ...this.value(to), ms));
  /**
   * Only the type of `from` is written; `to` adds just its index, so both must be of the same
   * type.
   */
  move = (node: number, name: string, from: Given, to: Given, ms: number): number =>
    this.on(node, name, this.action(section.linear, ...this.value(from), this.value(to)[1], ms));
  call = (node: number, name: string, parameters: readonly Given[] = [], doOnInterrupt = false): number =>
    this.on(node, name, this.action(section.method, Number(doOnInterrupt), ...this.parameters(...parameters)));
  sequence = (...children: readonly number[]): number => this.action(section.sequence, this.list(...children));

  state(node: number, id: string, { parent = -1, first = false, isParallel = false, enter = [] as readonly number[] } = {}): number {
    // Bit 0 marks a parallel state and bit 16 the first one, so both together give 0x10001. A
    // parent of -1 stands for none.
    const state = this.add(section.state, this.text(id), node, parent, Number(isParallel) | (Number(first) << 16));
    for (const action of enter) this.add(section.onEnter, state, action);
    return state;
  }
  /** Fired by the event of this name. */
  transition = (source: number, target: number, event: string): number =>
    this.add(section.transition, source, target, this.add(section.rule, 1, ...this.parameters(event), this.list()));

  bytes(isPacked = false): Uint8Array {
    // The size word counts the count word and the padding too: 5 bytes of data are padded to 8 and
    // give a size of 12.
    const part = (id: number, count: number, data: Buffer) => {
      const padded = Buffer.concat([data, Buffer.alloc(-data.length & 3)]);
      return Buffer.concat([words([id, 4 + padded.length, count]), padded]);
    };
    // Pairs of length and byte offset; `start` moves on and the subtraction gives back its old
    // value. Two lists of 3 and 1 numbers start behind their 16-byte table and give 3, 16, 1, 28.
    const table = (lengths: readonly number[], start: number, unit: number) =>
      words(lengths.flatMap((length) => [length, (start += length * unit) - length * unit]));
    // Encoded before measuring, because the table needs lengths in bytes: "é" counts as 2.
    const letters = this.#texts.map((text) => Buffer.from(text));
    const lists = this.#lists;
    const sections = [
      ...this.#sections.map(({ id, records }) => part(id, records.length, words(records.flat()))),
      part(
        section.texts,
        letters.length,
        table(
          letters.map(({ length }) => length),
          0,
          1,
        ),
      ),
      part(section.bytes, 1, Buffer.concat(letters)),
      part(
        section.lists,
        lists.length,
        Buffer.concat([
          table(
            lists.map(({ length }) => length),
            8 * lists.length,
            4,
          ),
          words(lists.flat()),
        ]),
      ),
    ];
    return sceneFile(Buffer.concat(sections), sections.length, isPacked);
  }

  open = (pictures?: Readonly<Record<string, Picture>>) => openScene(this.bytes(), pictures);
}

/** On a screen of 1280 × 720, where only these pictures exist. */
export function openScene(bytes: Uint8Array, pictures: Readonly<Record<string, Picture>> = {}) {
  const game = new Game();
  // The cast turns off type checking, so a member that Game newly needs from its content won't be
  // reported here. Texts come back untranslated.
  game.content = { picture: (name: string) => pictures[name], translate: String, typefaces: new Typefaces() } as never;
  game.screen.place(0, 0, 1280, 720);
  const root = new SceneFile(bytes, 'hand.object').create(game);
  game.screen.add(root);
  game.frame(0);
  return { game, root, at: (id: string) => root.find(id)! };
}

/**
 * The 28-byte header is never packed, and its length word is the size after packing. `sections` is
 * written as given, without a check against the body.
 */
export function sceneFile(body: Uint8Array, sections: number, isPacked = false): Uint8Array {
  const stored = isPacked ? deflateSync(body) : body;
  return Buffer.concat([Buffer.from('scen'), words([Number(isPacked), stored.length, sections, 0, 0, 0]), stored]);
}

/** A zip whose files are stored as they are. */
export function bundle(files: Readonly<Record<string, Uint8Array>>): Uint8Array {
  const [stored, directory]: [Buffer[], Buffer[]] = [[], []];
  for (const [name, bytes] of Object.entries(files)) {
    // The 26 bytes that both zip headers have in common. The name length is written as a whole
    // word, whose upper half is the empty extra field. Names must be ASCII, as `length` counts
    // characters.
    const shared = Buffer.concat([Buffer.alloc(10), words([crc32(bytes), bytes.length, bytes.length, name.length])]);
    // Has to be taken before this file is pushed, since it is the offset of its local header.
    const start = Buffer.concat(stored).length;
    directory.push(Buffer.concat([Buffer.from('PK\x01\x02\0\0'), shared, Buffer.alloc(10), words([start]), Buffer.from(name)]));
    stored.push(Buffer.concat([Buffer.from('PK\x03\x04'), shared, Buffer.from(name), bytes]));
  }
  // The factor 0x10001 writes the file count into both 16-bit halves: two files give 0x20002. The
  // directory follows the files, so their total length is its offset.
  const end = words([0, stored.length * 0x10001, Buffer.concat(directory).length, Buffer.concat(stored).length]);
  return Buffer.concat([...stored, ...directory, Buffer.from('PK\x05\x06'), end, Buffer.alloc(2)]);
}

/** A TrueType font of size 1000 whose letters, "a" to "z", are all a box as wide as that and 700 high. "ab" stands 500 nearer. */
export function boxFont(advance = 1000): Uint8Array {
  // Fonts are big-endian, hence the swap. 0xffff wraps to -1, which has the same bits.
  const shorts = (...numbers: readonly number[]) => Buffer.from(Int16Array.from(numbers).buffer).swap16();
  const zeros = (count: number) => Array.from({ length: count }, () => 0);
  // One contour of four points, each stored as a step from the last: x moves by 0, 0, 1000, 0 and
  // y by 0, 700, 0, -700. The width stays 1000 whatever the advance.
  const box = shorts(1, 0, 0, 1000, 700, 3, 0, 0x0101, 0x0101, 0, 0, 1000, 0, 0, 700, 0, -700);
  // Glyph 0 for unmapped characters, then 26 letters. The cmap adds -96 to the code, so "a" (97)
  // is glyph 1 and "b" glyph 2, the pair in kern.
  const glyphs = 27;
  // Tags stay in alphabetical order, as a font's table directory requires. The loca offsets are
  // halved because head selects the short format.
  const tables = Object.entries({
    cmap: shorts(0, 1, 3, 1, 0, 12, 4, 32, 0, 4, 0, 0, 0, 122, 0xffff, 0, 97, 0xffff, -96, 1, 0, 0),
    glyf: Buffer.concat(zeros(glyphs).map(() => box)),
    head: shorts(...zeros(9), 1000, ...zeros(17)),
    hhea: shorts(...zeros(17), 1),
    hmtx: shorts(advance, ...zeros(glyphs)),
    kern: shorts(0, 1, 0, 20, 1, 1, 0, 0, 0, 1, 2, -500),
    loca: shorts(...zeros(glyphs + 1).map((_, i) => (i * box.length) / 2)),
    maxp: shorts(1, 0, glyphs),
  });
  let end = 12 + 16 * tables.length;
  // Offsets and lengths fill only the low half of their 32-bit fields, so the font must stay under
  // 64 KiB. With eight tables the first starts at 12 + 16 × 8 = 140.
  const rows = tables.flatMap(([tag, { length }]) => [Buffer.from(tag), shorts(0, 0, 0, (end += length) - length, 0, length)]);
  return Buffer.concat([shorts(1, 0, tables.length, 0, 0, 0), ...rows, ...tables.map(([, table]) => table)]);
}

/** A PVR file of 4444 pixels. */
export const pvr = (width: number, pixels: readonly number[]): Uint8Array =>
  Buffer.concat([
    Buffer.from('PVR\x03\0\0\0\0rgba\x04\x04\x04\x04'),
    words([0, 4, pixels.length / width, width, 1, 1, 1, 1, 0]),
    Buffer.from(Uint16Array.from(pixels).buffer),
  ]);
