import { Signal } from '../../src/runtime/signal.ts';
import { newPlayer } from '../../src/stand-in/player.ts';
import { type Changes, SavedParts } from '../../src/stand-in/saved-parts.ts';
import { changesOf, type Entry, everybody, type Push, type Row, type World } from '../../src/stand-in/storage.ts';
import { File } from './file.ts';
import { type Known, People } from './people.ts';

/** After so many changes a player's parts are written anew, and the changes forgotten. */
const mostChanges = 250;

/** A player in memory, and what of them is not in the file yet. */
class SavedPlayer implements Row {
  player?: Row['player'];
  readonly saved = new SavedParts();
  changes: string[] = [];
  entries: Entry[] = [];
  pushes: Push[] = [];
  /** How many changes the file has. */
  changesInFile: number;
  /** The ids of all requests that they have ever sent. The answers stay in the file. */
  readonly #served: Set<string>;

  constructor(
    readonly id: number,
    readonly world: World,
    private readonly file: File,
    private readonly unsaved: Set<SavedPlayer>,
  ) {
    for (const { name, text } of file.all<{ name: string; text: string }>('SELECT name, text FROM parts WHERE player = ?', id))
      this.saved.load(name, text);
    const changes = file.all<{ text: string }>('SELECT text FROM changes WHERE player = ? ORDER BY rowid', id);
    for (const { text } of changes) this.saved.apply(JSON.parse(text) as Changes);
    this.changesInFile = changes.length;
    this.#served = new Set(file.all<{ id: string }>('SELECT id FROM journal WHERE player = ? AND id IS NOT NULL', id).map(({ id }) => id));
  }

  answered(id: string): string | undefined {
    if (!this.#served.has(id)) return undefined;
    const query = 'SELECT answer FROM journal WHERE player = ? AND id = ? ORDER BY rowid DESC LIMIT 1';
    return (this.entries.find((entry) => entry.id === id) ?? this.file.all<Entry>(query, this.id, id)[0])?.answer;
  }

  write(changes: string | undefined, entry: Entry, pushes: readonly Push[]): void {
    if (changes) this.changes.push(changes);
    if (entry.id !== undefined) this.#served.add(entry.id);
    if (entry.id !== undefined || entry.coins || entry.items) this.entries.push(entry);
    this.pushes.push(...pushes);
    this.unsaved.add(this);
  }

  /** Gives the pushes that have waited for it. */
  markSaved(): readonly Push[] {
    this.changes = [];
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
  readonly #putChanges;
  readonly #putEntries;
  #saving: Promise<void> | undefined;

  constructor(path?: string) {
    this.#file = new File(path);
    this.people = new People(this.#file);
    this.#ids = new Set(this.#file.all<{ id: number }>('SELECT id FROM players ORDER BY id').map(({ id }) => id));
    this.#putParts = this.#file.inserts('parts', 3);
    this.#putChanges = this.#file.inserts('changes', 2);
    this.#putEntries = this.#file.inserts('journal', 8);
  }

  /** Makes a new player. */
  register(known: Known): number {
    const id = this.#file.together(() => {
      const player = this.people.add(known);
      this.#putChanges([player, JSON.stringify(changesOf(newPlayer(undefined, player), new SavedParts()))]);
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
    const [parts, changes, entries, now]: [unknown[], unknown[], unknown[], number] = [[], [], [], Date.now()];
    const rewritten = rows.filter((row) => (row.changesInFile += row.changes.length) > mostChanges);
    for (const row of rewritten) {
      for (const [name, text] of row.saved.takeChanged()) parts.push(row.id, name, text);
      row.changes = [];
      row.changesInFile = 0;
    }
    for (const row of rows) {
      for (const text of row.changes) changes.push(row.id, text);
      for (const { what, id, answer, coins, balance, items } of row.entries)
        entries.push(row.id, now, what, id ?? null, id === undefined ? '' : answer, coins, balance, items ? JSON.stringify(items) : null);
    }
    try {
      this.#file.together(() => {
        // A change says only what is new, so it must meet what it was compared with.
        if (this.#file.hasForeignChanges()) throw new Error('Another game server has written into the same file. Ask again.');
        this.#putChanges(changes);
        this.#putEntries(entries);
        this.#putParts(parts);
        for (const { id } of rewritten) this.#file.run('DELETE FROM changes WHERE player = ?', id);
      });
    } catch (error) {
      this.#players.clear(); // what is in the file counts
      throw error;
    }
    for (const row of rows) for (const push of row.markSaved()) this.pushed.emit([row.id, push]);
  }
}
