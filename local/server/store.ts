import { Signal } from '../../src/runtime/signal.ts';
import { newPlayer } from '../../src/stand-in/player.ts';
import { type Entry, everybody, type Push, type Row, type Texts, textsOf, type World } from '../../src/stand-in/storage.ts';
import { File } from './file.ts';
import { type Known, People } from './people.ts';

/** A player in memory, and what of them is not in the file yet. */
class SavedPlayer implements Row {
  player?: Row['player'];
  readonly changed = new Set<string>();
  entries: Entry[] = [];
  pushes: Push[] = [];
  readonly parts: Map<string, string>;
  /** The ids of all requests that they have ever sent. The answers stay in the file. */
  readonly #served: Set<string>;

  constructor(
    readonly id: number,
    readonly world: World,
    private readonly file: File,
    private readonly unsaved: Set<SavedPlayer>,
  ) {
    const parts = file.all<{ name: string; text: string }>('SELECT name, text FROM parts WHERE player = ?', id);
    this.parts = new Map(parts.map(({ name, text }) => [name, text]));
    this.#served = new Set(file.all<{ id: string }>('SELECT id FROM journal WHERE player = ? AND id IS NOT NULL', id).map(({ id }) => id));
  }

  read(name: string): string | undefined {
    return this.parts.get(name);
  }

  answered(id: string): string | undefined {
    if (!this.#served.has(id)) return undefined;
    const query = 'SELECT answer FROM journal WHERE player = ? AND id = ? ORDER BY rowid DESC LIMIT 1';
    return (this.entries.find((entry) => entry.id === id) ?? this.file.all<Entry>(query, this.id, id)[0])?.answer;
  }

  write(parts: Texts, entry: Entry, pushes: readonly Push[]): void {
    for (const [name, text] of parts) {
      if (this.parts.get(name) === text) continue;
      this.changed.add(name);
      this.parts.set(name, text);
    }
    if (entry.id !== undefined) this.#served.add(entry.id);
    if (entry.id !== undefined || entry.coins || entry.items) this.entries.push(entry);
    this.pushes.push(...pushes);
    this.unsaved.add(this);
  }

  /** Gives the pushes that have waited for it. */
  markSaved(): readonly Push[] {
    this.changed.clear();
    this.entries = [];
    return this.pushes.splice(0);
  }
}

/**
 * Players and their journals, in one SQLite file, or in memory only.
 * What the requests of one moment change is written as one transaction; `saved` waits for it.
 */
export class Store implements World {
  readonly people: People;
  readonly switched = new Map<string | number, boolean>();
  /** What a request has told a player, as soon as it is saved. */
  readonly pushed = new Signal<readonly [player: number, Push]>();
  readonly #file: File;
  readonly #ids: Set<number>;
  readonly #players = new Map<number, SavedPlayer>();
  readonly #unsaved = new Set<SavedPlayer>();
  readonly #putParts;
  readonly #putEntries;
  #saving: Promise<void> | undefined;

  constructor(path?: string) {
    this.#file = new File(path);
    this.people = new People(this.#file);
    this.#ids = new Set(this.#file.all<{ id: number }>('SELECT id FROM players ORDER BY id').map(({ id }) => id));
    this.#putParts = this.#file.inserts('parts', 3);
    this.#putEntries = this.#file.inserts('journal', 8);
  }

  /** Makes a new player. */
  register(known: Known): number {
    const id = this.#file.together(() => {
      const player = this.people.add(known);
      this.#putParts(textsOf(newPlayer(undefined, player)).flatMap((part) => [player, ...part]));
      return player;
    });
    this.#ids.add(id);
    return id;
  }

  row(player: number): Row | undefined {
    if (player !== everybody && !this.#ids.has(player)) return undefined;
    const row = this.#players.get(player) ?? new SavedPlayer(player, this, this.#file, this.#unsaved);
    this.#players.set(player, row);
    return row;
  }

  /** All that has changed the player's coins or items, oldest first. */
  journal(player: number): Omit<Entry, 'answer'>[] {
    this.#save();
    const query =
      'SELECT what, id, coins, balance, items FROM journal WHERE player = ? AND (coins <> 0 OR items IS NOT NULL) ORDER BY rowid';
    const entries = this.#file.all<Omit<Entry, 'answer' | 'items'> & { items: string | null }>(query, player);
    return entries.map((entry) => ({ ...entry, items: entry.items ? JSON.parse(entry.items) : undefined }));
  }

  /** Whether any coin of theirs has come or gone. */
  hasPlayed(player: number): boolean {
    this.#save();
    return this.#file.all('SELECT 1 FROM journal WHERE player = ? AND coins <> 0 LIMIT 1', player).length > 0;
  }

  /** Waits until all that has been done so far is in the file. */
  saved(): Promise<void> {
    this.#saving ??= new Promise((done, fail) => {
      setImmediate(() => {
        this.#saving = undefined;
        try {
          this.#save();
          done();
        } catch (error) {
          fail(error);
        }
      });
    });
    return this.#saving;
  }

  close(): void {
    this.#save();
    this.#file.close();
  }

  #save(): void {
    const rows = [...this.#unsaved];
    if (rows.length === 0) return;
    this.#unsaved.clear();
    const [parts, entries, now]: [unknown[], unknown[], number] = [[], [], Date.now()];
    for (const row of rows) {
      for (const name of row.changed) parts.push(row.id, name, row.parts.get(name));
      for (const { what, id, answer, coins, balance, items } of row.entries)
        entries.push(row.id, now, what, id ?? null, id === undefined ? '' : answer, coins, balance, items ? JSON.stringify(items) : null);
    }
    try {
      this.#file.together(() => {
        this.#putParts(parts);
        this.#putEntries(entries);
      });
    } catch (error) {
      for (const { id } of rows) this.#players.delete(id); // memory is ahead of the file, which counts
      throw error;
    }
    for (const row of rows) for (const push of row.markSaved()) this.pushed.emit([row.id, push]);
  }
}
