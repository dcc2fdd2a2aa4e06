import { Unzlib } from 'fflate';
import { Category, logger } from '../../runtime/log.ts';
import { type Value, type ValueType, valueTypes } from '../nodes/values.ts';
import { entry, type Field, type Of } from './fields.ts';
import { sections, stretch } from './records.ts';

const log = logger('SceneFile', Category.RESOURCES);

/**
 *   header    28 bytes: magic, flags, length of the sections, their number, three times 0
 *   sections  each with its id, the length of what follows, the number of its records, and the records
 *
 * Texts and lists of numbers have sections of their own, into which all records point. The lowest byte of a number
 * comes first.
 */
const headerSize = 28;
const magic = 0x6e656373;
const zipped = 1;
/** Bytes that a body, or its lists and texts together, may unpack to. The largest scenes have a hundredth of it. */
const largest = 2 ** 25;
const [listsId, textsId, lettersId] = [1, 2, 3];

type Sections = typeof sections;
type RecordOf<K extends keyof Sections> = Of<Sections[K]['of']>;
const actionKinds = [
  'repeat',
  'timed',
  'timedRepeat',
  'empty',
  'hitTester',
  'addSkeletonAnimation',
  'setSkeletonAnimation',
  'method',
  'parallel',
  'sequence',
  'easedSequence',
  'discrete',
  'linear',
  'interpolate',
] as const satisfies readonly (keyof Sections)[];
type ActionKind = (typeof actionKinds)[number];
export type ActionRecord = { readonly [K in ActionKind]: { readonly kind: K } & RecordOf<K> }[ActionKind];

const decoder = new TextDecoder();
const names = Object.keys(sections) as (keyof Sections)[];
const namesById = new Map(names.map((name) => [sections[name].id, name]));
const isAction = (name: keyof Sections): name is ActionKind => (actionKinds as readonly string[]).includes(name);

/** All that a scene file says. */
export type SceneData = { readonly [K in Exclude<keyof Sections, ActionKind>]: RecordOf<K>[] } & {
  readonly texts: string[];
  readonly lists: (readonly number[])[];
  readonly actions: ActionRecord[];
};
export const emptyScene = () =>
  Object.fromEntries(
    ['texts', 'lists', 'actions', ...names.filter((name) => !isAction(name))].map((name) => [name, []]),
  ) as unknown as SceneData;

/** A scene file that can't be used, and the place where it is broken. */
export class BadScene extends Error {
  override name = 'BadScene';
}

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error));

/** Whatever goes wrong in it is a `BadScene`. */
export function readingScene<T>(path: string, work: () => T): T {
  try {
    return work();
  } catch (error) {
    throw new BadScene(`Failed to read/build scene ${path}: ${messageOf(error)}`, { cause: error });
  }
}

/** Whatever goes wrong in it is told with this place, unless a nearer one is known. */
export function at<T>(place: string, work: () => T): T {
  try {
    return work();
  } catch (error) {
    throw placed(place, error);
  }
}
class Placed extends Error {}
const placed = (place: string, error: unknown) =>
  error instanceof Placed ? error : new Placed(`${place}: ${messageOf(error)}`, { cause: error });

function counted<T>(name: string, count: number, work: (index: number) => T): T[] {
  const results: T[] = [];
  try {
    while (results.length < count) results.push(work(results.length));
    return results;
  } catch (error) {
    throw placed(`${name} ${results.length}`, error);
  }
}

/** Goes through the records of a section; an error names the one at which it came. */
export const each = <S extends keyof SceneData, T>(
  data: SceneData,
  section: S,
  work: (record: SceneData[S][number], index: number) => T,
): T[] => counted(section, data[section].length, (index) => work(data[section][index]!, index));

interface Section {
  readonly id: number;
  readonly count: number;
  readonly data: DataView;
}

/** `path` is only for the error. */
export const readScene = (bytes: Uint8Array, path: string): SceneData => readingScene(path, () => sceneOf(sectionsOf(bytes)));

function sceneOf(found: readonly Section[]): SceneData {
  const scene = emptyScene();
  const read = <T>(name: string, of: Field<T>, section: Section | undefined): T[] => {
    if (section && section.count * of.size > section.data.byteLength)
      throw new Error(`The section "${name}" has ${section.data.byteLength} bytes for ${section.count} records of ${of.size}.`);
    return counted(name, section?.count ?? 0, (index) => of.read(section!.data, index * of.size, scene));
  };
  const [lists, texts, letters] = [listsId, textsId, lettersId].map((id) => found.findLast((section) => section.id === id));
  const [listPlaces, textPlaces] = [read('list', stretch, lists), read('text', stretch, texts)];
  if (texts && !letters) throw new Error('It has a table of texts, but no section with their bytes.');

  let room = largest; // entries may overlap, so a small file could ask for any amount
  const take = (bytes: number) => {
    if ((room -= bytes) < 0) throw new Error(`Lists and texts come to more than ${largest} bytes.`);
  };
  counted('list', listPlaces.length, (index) => {
    const { length, start } = listPlaces[index]!;
    const numbers: number[] = [];
    take(4 * Math.max(0, length));
    while (numbers.length < length) numbers.push(lists!.data.getInt32(start + 4 * numbers.length, true));
    scene.lists.push(numbers);
  });
  counted('text', textPlaces.length, (index) => {
    const text = textIn(letters!.data, textPlaces[index]!);
    take(text.length);
    scene.texts.push(text);
  });

  for (const section of found) {
    const name = namesById.get(section.id);
    if (!name) continue;
    const records = read<any>(name, sections[name].of, section);
    // Actions and rules add up over their sections. Any other section replaces an earlier one.
    if (isAction(name)) for (const record of records) scene.actions.push({ kind: name, ...record });
    else Object.assign(scene, { [name]: name === 'rule' ? scene.rule.concat(records) : records });
  }
  return scene;
}

/** It ends at the first NUL. A long one is cut at the end of the body; a short one that runs past it is empty. */
function textIn({ buffer, byteOffset }: DataView, { start, length }: Of<typeof stretch>): string {
  const from = byteOffset + start;
  if (length <= 0 || from < 0 || (length < 128 && from + length > buffer.byteLength)) return '';
  const bytes = new Uint8Array(buffer).subarray(from, from + length);
  return decoder.decode(bytes.includes(0) ? bytes.subarray(0, bytes.indexOf(0)) : bytes);
}

function sectionsOf(bytes: Uint8Array): Section[] {
  const { body, count } = at('header', () => bodyOf(bytes));
  const view = new DataView(body.buffer);
  let start = 0;
  return counted('section', count, () => {
    if (start + 8 > body.length) throw new Error(`The body ends before it, after ${body.length} bytes.`);
    const [id, size] = [view.getInt32(start, true), view.getInt32(start + 4, true)];
    const position = start + 8;
    start = position + size;
    if (size === 0) {
      if (import.meta.env?.DEV) log.warn('SectionData: section size == 0');
      return { id, count: 0, data: new DataView(body.buffer, position, 0) };
    }
    if (size < 4 || start > body.length) throw new Error(`It should have ${size} bytes, but ${body.length - position} are left.`);
    const records = view.getInt32(position, true);
    if (records === 0 && import.meta.env?.DEV) log.warn('SectionData: elements == 0');
    return { id, count: records, data: new DataView(body.buffer, position + 4, size - 4) };
  });
}

/** The body has a buffer of its own. */
function bodyOf(bytes: Uint8Array): { body: Uint8Array; count: number } {
  const header = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  if (bytes.length < headerSize || header.getUint32(0, true) !== magic) throw new Error('This is no scene file.');
  const [flags, length, count] = [4, 8, 12].map((at) => header.getUint32(at, true)) as [number, number, number];
  const end = headerSize + length;
  if (end > bytes.length) throw new Error(`The file ends after ${bytes.length} of ${end} bytes.`);
  const stored = bytes.subarray(headerSize, end);
  log.debug(flags & zipped ? 'ZLIB' : 'NO COMPRESSION');
  return { body: flags & zipped ? inflated(stored) : new Uint8Array(stored), count };
}

/** In small steps, so that it can stop before the memory is full. */
function inflated(packed: Uint8Array): Uint8Array {
  const parts: Uint8Array[] = [];
  let length = 0;
  const stream = new Unzlib((part) => {
    if ((length += part.length) > largest) throw new Error(`The body unpacks to more than ${largest} bytes.`);
    parts.push(part);
  });
  const step = 4096;
  for (let start = 0; start < packed.length; start += step)
    stream.push(packed.subarray(start, start + step), start + step >= packed.length);
  return joined(parts);
}

export function writeScene(scene: SceneData): Uint8Array {
  const texts = new Map(scene.texts.map((text, i) => [text, i]));
  const lists = new Map(scene.lists.map((list, i) => [list.join(), i]));
  const place = (pool: Map<string, number>, key: string) => pool.get(key) ?? pool.set(key, pool.size).size - 1;
  const to = { text: (text: string) => place(texts, text), list: (list: readonly number[]) => place(lists, list.join()) };

  const parts: Uint8Array[] = [new Uint8Array(headerSize)];
  const write = <T>(id: number, of: Field<T>, records: readonly T[], rest = new Uint8Array(), count = records.length) => {
    if (count === 0) return;
    const length = records.length * of.size;
    const part = new Uint8Array(Math.ceil((12 + length + rest.length) / 4) * 4);
    const view = new DataView(part.buffer);
    [id, part.length - 8, count].forEach((value, i) => view.setInt32(4 * i, value, true));
    const body = new DataView(part.buffer, 12);
    records.forEach((record, i) => of.write(body, i * of.size, record, to));
    part.set(rest, 12 + length);
    parts.push(part);
  };
  for (const name of names) {
    const records = isAction(name) ? [] : scene[name];
    write<any>(sections[name].id, sections[name].of, records);
  }
  // Their places count over all kinds, so they keep their order: a new section begins wherever the kind changes.
  for (let rest = scene.actions; rest.length > 0;) {
    const { kind } = rest[0]!;
    const other = rest.findIndex((action) => action.kind !== kind);
    const run = other < 0 ? rest : rest.slice(0, other);
    write<any>(sections[kind].id, sections[kind].of, run);
    rest = rest.slice(run.length);
  }
  const letters = [...texts.keys()].map((text) => new TextEncoder().encode(text));
  write(textsId, stretch, stretches(letters.map(({ length }) => length)));
  const allLetters = joined([...letters, new Uint8Array(1)]);
  write(lettersId, stretch, [], allLetters, allLetters.length);
  const numbers = [...lists.keys()].map((key) => Int32Array.from(key ? key.split(',').map(Number) : []));
  const head = numbers.length * stretch.size;
  write(
    listsId,
    stretch,
    stretches(numbers.map(({ byteLength }) => byteLength)).map(({ length, start }) => ({ length: length / 4, start: head + start })),
    joined(numbers.map(({ buffer }) => new Uint8Array(buffer))),
  );

  const file = joined(parts);
  new Uint32Array(file.buffer, 0, 4).set([magic, 0, file.length - headerSize, parts.length - 1]);
  return file;
}

/** Things of these lengths, one after the other. */
function stretches(lengths: readonly number[]): Of<typeof stretch>[] {
  let end = 0;
  return lengths.map((length) => ({ length, start: (end += length) - length }));
}
function joined(parts: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const all = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  stretches(parts.map(({ length }) => length)).forEach(({ start }, i) => all.set(parts[i]!, start));
  return all;
}

const pools = {
  BOOL: 'int',
  INT: 'int',
  FLOAT: 'float',
  VECTOR_2D: 'vector',
  SIZE: 'size',
  RECTANGLE: 'rectangle',
  COLOR: 'int',
  STRING: 'texts',
  COLORF: 'colorF',
  VECTOR_3D: 'vector3',
} as const satisfies Record<ValueType, keyof SceneData>;
export const poolOf = (scene: SceneData, type: ValueType): Value[] => scene[pools[type]];

/** The value at a place in the list of its type. */
export function valueIn(scene: SceneData, typeIndex: number, index: number): Value {
  const type = entry(valueTypes, typeIndex, 'value type');
  const value = entry(poolOf(scene, type), index, pools[type]);
  return type === 'BOOL' ? value !== 0 : type === 'COLOR' ? (value as number) >>> 0 : value;
}

/** Of a method or rule. Types without a value are left out. */
export const parametersIn = (scene: SceneData, types: readonly number[], indices: readonly number[]): Value[] =>
  types.slice(0, indices.length).map((type, i) => valueIn(scene, type, indices[i]!));
