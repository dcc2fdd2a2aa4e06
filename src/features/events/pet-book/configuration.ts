import { anything, byKey, type Field, int, lenient, list, type Of, reader, text } from '../../../runtime/record.ts';

const texts = list(text);
/** A list, or one text with commas. */
const names: Field<string[]> = (raw, at) => texts(typeof raw === 'string' ? raw.split(',').map((one) => one.trim()) : raw, at);

/** What each component of the book is told, by the component's name. */
const components = {
  AverageTotalBetFromModule: { AverageBetKey: text, AverageBetMachineId: int, LinesCount: int },
  PetBookPopupFactory: { PetBookResourceTag: text, PetBookResourcePath: text, PetBookInfoResourcePath: text },
  SecondCurrency: { SecondCurrencyKey: int, SecondCurrencyFormat: text },
  SegmentedExtraFreeSpins: { PagesWithExtraFreeSpins: names, ExtraFreeSpinCountKeyFormat: text, SegmentName: text },
} as const;
type Components = typeof components;
type ComponentName = keyof Components;
type BookComponent = { readonly [K in ComponentName]: { readonly name: K } & Readonly<Of<Components[K]>> }[ComponentName];
type ComponentOf<K extends ComponentName> = Extract<BookComponent, { readonly name: K }>;

const isKnown = (name: unknown): name is ComponentName => typeof name === 'string' && Object.hasOwn(components, name);

export interface BookConfiguration {
  /** Its pages in their order; all sets when there are none. */
  readonly setNames: readonly string[];
  /** In the order of the configuration. */
  readonly bookComponents: readonly BookComponent[];
}

const Book = { CollectionSetNames: list(text), BookComponents: list(byKey(anything)) };

/** Components that this book does not know, or cannot read, are left out. */
export function bookConfiguration(map: Readonly<Record<string, unknown>>): BookConfiguration {
  const { CollectionSetNames, BookComponents } = reader(Book)(map, 'The pet book');
  return {
    setNames: CollectionSetNames,
    bookComponents: BookComponents.flatMap((entry) => {
      const name = entry['Name'];
      const told = isKnown(name) ? lenient<Components[ComponentName]>(components[name])(entry, name) : undefined;
      return told ? [{ name, ...told } as BookComponent] : [];
    }),
  };
}

export const componentOf = <K extends ComponentName>({ bookComponents }: BookConfiguration, name: K): ComponentOf<K> | undefined =>
  bookComponents.find((one): one is ComponentOf<K> => one.name === name);
