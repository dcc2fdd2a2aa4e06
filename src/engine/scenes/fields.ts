/** The shared lists of a scene file: its records hold only an index into them. */
export interface Pools {
  readonly texts: readonly string[];
  readonly lists: readonly (readonly number[])[];
}
/** Answers the index of a text or list, known or new. */
export interface PoolWriter {
  text(text: string): number;
  list(list: readonly number[]): number;
}

/** A value of fixed length: its reader, writer and type in one. */
export interface Field<T> {
  readonly size: number;
  read(view: DataView, at: number, from: Pools): T;
  write(view: DataView, at: number, value: T, to: PoolWriter): void;
}
export type Of<F> = F extends Field<infer T> ? T : never;

const field = <T>(size: number, read: Field<T>['read'], write: Field<T>['write']): Field<T> => ({ size, read, write });
export const u8 = field<number>(
  1,
  (view, at) => view.getUint8(at),
  (view, at, value) => view.setUint8(at, value),
);
export const u16 = field<number>(
  2,
  (view, at) => view.getUint16(at, true),
  (view, at, value) => view.setUint16(at, value, true),
);
export const u32 = field<number>(
  4,
  (view, at) => view.getUint32(at, true),
  (view, at, value) => view.setUint32(at, value, true),
);
export const i32 = field<number>(
  4,
  (view, at) => view.getInt32(at, true),
  (view, at, value) => view.setInt32(at, value, true),
);
export const f32 = field<number>(
  4,
  (view, at) => {
    const value = view.getFloat32(at, true);
    if (Number.isFinite(value)) return value;
    throw new Error(`It has ${value} where a number should be.`);
  },
  (view, at, value) => view.setFloat32(at, value, true),
);
export const flag = ({ size, read, write }: Field<number>) =>
  field<boolean>(
    size,
    (view, at, from) => read(view, at, from) !== 0,
    (view, at, value, to) => write(view, at, value ? 1 : 0, to),
  );
export const text = field<string>(
  4,
  (view, at, { texts }) => entry(texts, view.getInt32(at, true), 'text'),
  (view, at, value, to) => view.setInt32(at, to.text(value), true),
);
export const list = field<readonly number[]>(
  4,
  (view, at, { lists }) => entry(lists, view.getInt32(at, true), 'list'),
  (view, at, value, to) => view.setInt32(at, to.list(value), true),
);

/** An index outside the table gives an empty list. */
export const listOrNone: typeof list = { ...list, read: (view, at, { lists }) => lists[view.getInt32(at, true)] ?? [] };

/** What stands at this place of a file's list. */
export function entry<T>(list: readonly T[], index: number, what: string): T {
  if (index in list) return list[index]!;
  throw new Error(`It names ${what} ${index}, but has ${list.length}.`);
}

/** Fields one after the other. A record is a field too, so records nest. */
export function record<F extends Readonly<Record<string, Field<any>>>>(fields: F): Field<{ readonly [K in keyof F]: Of<F[K]> }> {
  let size = 0;
  const rows = Object.entries(fields).map(([name, of]) => ({ name, of, at: (size += of.size) - of.size }));
  return field(
    size,
    (view, at, from) => {
      const value: Record<string, unknown> = {};
      for (const row of rows) value[row.name] = row.of.read(view, at + row.at, from);
      return value as never;
    },
    (view, at, value, to) => rows.forEach((row) => row.of.write(view, at + row.at, value[row.name]!, to)),
  );
}

export function tuple<F extends readonly Field<any>[]>(...fields: F) {
  const { size, read, write } = record(Object.fromEntries(fields.entries()));
  type Tuple = { readonly [K in keyof F]: Of<F[K]> };
  return field<Tuple>(
    size,
    (view, at, from) => Object.values(read(view, at, from)) as unknown as Tuple,
    (view, at, value, to) => write(view, at, { ...value }, to),
  );
}

export const vector = record({ x: f32, y: f32 });
export const size = record({ width: u32, height: u32 });
export const colorF = record({ r: f32, g: f32, b: f32, a: f32 });

/** A word that is stored and not read. */
export const reserved = field<undefined>(
  4,
  () => undefined,
  () => {},
);

export const section = <T>(id: number, of: Field<T>) => ({ id, of });
