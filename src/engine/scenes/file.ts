import { unzlibSync } from 'fflate';
import { entry, type Field, type Of, sections, stretch } from './records.ts';
import { type Value, valueTypes } from './vocabulary.ts';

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
const [listsId, textsId, lettersId] = [1, 2, 3];

type Sections = typeof sections;
type RecordOf<K extends keyof Sections> = Of<Sections[K]['of']>;
const actionKinds = [
  'repeat', 'timed', 'timedRepeat', 'empty', 'hitTester', 'addSkeletonAnimation', 'setSkeletonAnimation', 'method',
  'parallel', 'sequence', 'easedSequence', 'discrete', 'linear', 'interpolate',
] as const satisfies readonly (keyof Sections)[]; // prettier-ignore
type ActionKind = (typeof actionKinds)[number];
export type ActionRecord = { readonly [K in ActionKind]: { readonly kind: K } & RecordOf<K> }[ActionKind];

const decoder = new TextDecoder();
const names = Object.keys(sections) as (keyof Sections)[];
const isAction = (name: keyof Sections): name is ActionKind => (actionKinds as readonly string[]).includes(name);

/** All that a scene file says. */
export type SceneData = { readonly [K in Exclude<keyof Sections, ActionKind>]: RecordOf<K>[] } & {
  readonly texts: string[];
  readonly actions: ActionRecord[];
};
export const emptyScene = () =>
  Object.fromEntries(['texts', 'actions', ...names.filter((name) => !isAction(name))].map((name) => [name, []])) as unknown as SceneData;

/** A scene file that can't be used, and the place where it is broken. */
export class BadScene extends Error {
  override name = 'BadScene';
}

interface Section {
  readonly id: number;
  readonly count: number;
  readonly data: DataView;
}

/** `path` is only for the error. */
export function readScene(bytes: Uint8Array, path: string): SceneData {
  let [where, index] = ['header', 0];
  try {
    const { body, count } = bodyOf(bytes);
    const found: Section[] = [];
    for (let at = 0; (index = found.length) < count;) {
      where = 'section';
      const length = body.getInt32(at + 4, true);
      const data = new DataView(body.buffer, body.byteOffset + at + 12, length - 4);
      found.push({ id: body.getInt32(at, true), count: body.getInt32(at + 8, true), data });
      at += 8 + length;
    }

    const scene = emptyScene();
    const from = { texts: scene.texts, lists: [] as number[][] };
    const read = <T>(name: string, of: Field<T>, { count, data }: Section): T[] => {
      const list: T[] = [];
      for (where = name, index = 0; index < count; index++) list.push(of.read(data, index * of.size, from));
      return list;
    };
    const last = (id: number) => found.findLast((section) => section.id === id) ?? { id, count: 0, data: new DataView(body.buffer, 0, 0) };
    const [lists, texts, letters] = [last(listsId), last(textsId), last(lettersId).data];
    from.lists = read('list', stretch, lists).map(({ length, start }) => {
      const numbers: number[] = [];
      while (numbers.length < length) numbers.push(lists.data.getInt32(start + 4 * numbers.length, true));
      return numbers;
    });
    for (const { length, start } of read('text', stretch, texts))
      scene.texts.push(decoder.decode(new DataView(letters.buffer, letters.byteOffset + start, length)));

    for (const section of found) {
      const name = names.find((name) => sections[name].id === section.id);
      if (!name) continue;
      const records = read<any>(name, sections[name].of, section);
      if (isAction(name)) scene.actions.push(...records.map((record) => ({ kind: name, ...record })));
      else scene[name].push(...records);
    }
    return scene;
  } catch (error) {
    throw new BadScene(`Scene ${path}, ${where} ${index}: ${error instanceof Error ? error.message : error}`, { cause: error });
  }
}

function bodyOf(bytes: Uint8Array): { body: DataView; count: number } {
  const header = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  if (header.getUint32(0, true) !== magic) throw new Error('This is no scene file.');
  const [flags, length, count] = [4, 8, 12].map((at) => header.getUint32(at, true)) as [number, number, number];
  const end = headerSize + length;
  if (end > bytes.length) throw new Error(`The file ends after ${bytes.length} of ${end} bytes.`);
  const stored = bytes.slice(headerSize, end);
  const body = flags & zipped ? unzlibSync(stored) : stored;
  return { body: new DataView(body.buffer, body.byteOffset, body.byteLength), count };
}

export function writeScene(scene: SceneData): Uint8Array {
  const texts = new Map(scene.texts.map((text, i) => [text, i]));
  const lists = new Map<string, number>();
  const place = (pool: Map<string, number>, key: string) => pool.get(key) ?? pool.set(key, pool.size).size - 1;
  const to = { text: (text: string) => place(texts, text), list: (list: readonly number[]) => place(lists, list.join()) };

  const parts: Uint8Array[] = [new Uint8Array(headerSize)];
  const write = <T>(id: number, of: Field<T>, records: readonly T[], rest = new Uint8Array()) => {
    const length = records.length * of.size;
    const part = new Uint8Array(Math.ceil((12 + length + rest.length) / 4) * 4);
    const view = new DataView(part.buffer);
    [id, part.length - 8, records.length].forEach((value, i) => view.setInt32(4 * i, value, true));
    const body = new DataView(part.buffer, 12);
    records.forEach((record, i) => of.write(body, i * of.size, record, to));
    part.set(rest, 12 + length);
    parts.push(part);
  };
  for (const name of names) {
    const records = isAction(name) ? [] : scene[name];
    if (records.length > 0) write<any>(sections[name].id, sections[name].of, records);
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
  write(lettersId, stretch, [], joined(letters));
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

/** The value at a place in the list of its type. */
export function valueIn(scene: SceneData, typeIndex: number, index: number): Value {
  const type = entry(valueTypes, typeIndex, 'type');
  if (type === 'text') return entry(scene.texts, index, type);
  if (type === 'float') return entry(scene.float, index, type);
  if (type === 'numbers') return entry(scene.numbers, index, type).map((at) => entry(scene.float, at, 'float'));
  const value = entry(scene.int, index, type);
  return type === 'flag' ? value !== 0 : type === 'color' ? value >>> 0 : value;
}
