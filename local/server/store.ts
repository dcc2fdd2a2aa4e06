import { randomBytes } from 'node:crypto';
import Database from 'libsql';
import { type Entry, newPlayer, type Row, type Texts, textsOf } from '../../src/stand-in/player.ts';

/** So many answers of each player are at hand for requests that come again. */
const answersKept = 200;

/** How the file came to look as it does. A change is one more step at the end: yesterday's players want to find their coins. */
const steps = [
  `CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY, footprint TEXT UNIQUE);
   CREATE TABLE IF NOT EXISTS sessions (id TEXT PRIMARY KEY, player INTEGER);
   CREATE TABLE IF NOT EXISTS parts (player INTEGER, name TEXT, text TEXT, PRIMARY KEY (player, name)) WITHOUT ROWID;
   DROP TABLE IF EXISTS journal;
   CREATE TABLE journal (player INTEGER, at INTEGER, what TEXT, id TEXT, answer TEXT, coins INTEGER, balance INTEGER);
   CREATE INDEX journals ON journal (player);`,
];

function open(file: string): Database.Database {
  const database = new Database(file);
  database.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL');
  const { user_version: done } = database.prepare('PRAGMA user_version').get() as { user_version: number };
  for (const step of steps.slice(done)) database.exec(step);
  database.exec(`PRAGMA user_version = ${steps.length}`);
  return database;
}

/** Inserts many rows at once where it can: calling the database costs more than the row. */
function inserts(file: Database.Database, table: string, columns: number): (rows: readonly (readonly unknown[])[]) => void {
  const most = 50;
  const row = `(${Array(columns).fill('?').join()})`;
  const insert = (count: number) => file.prepare(`INSERT OR REPLACE INTO ${table} VALUES ${Array(count).fill(row).join()}`);
  const [many, one] = [insert(most), insert(1)];
  return (rows) => {
    const full = rows.length - (rows.length % most);
    for (let at = 0; at < full; at += most) many.run(...rows.slice(at, at + most).flat());
    for (const row of rows.slice(full)) one.run(...row);
  };
}

/** A player in memory, and what of him is not in the file yet. */
class SavedPlayer implements Row {
  player?: Row['player'];
  readonly changed = new Set<string>();
  readonly written: Entry[] = [];

  constructor(
    readonly parts: Map<string, string>,
    private readonly answers: Map<string, string>,
  ) {}

  read(name: string): string | undefined {
    return this.parts.get(name);
  }
  answered(id: string): string | undefined {
    return this.answers.get(id);
  }
  write(parts: Texts, entry: Entry): void {
    for (const [name, text] of parts) {
      if (this.parts.get(name) !== text) this.changed.add(name);
      this.parts.set(name, text);
    }
    if (entry.id !== undefined) {
      this.answers.set(entry.id, entry.answer);
      if (this.answers.size > answersKept) this.answers.delete(this.answers.keys().next().value!);
    }
    if (entry.id !== undefined || entry.coins) this.written.push(entry);
  }
  isSaved(): void {
    this.changed.clear();
    this.written.length = 0;
  }
}

/**
 * Players, their sessions and journals, in one SQLite file, or in memory only.
 * What the requests of one moment change is written as one transaction; `saved` waits for it.
 */
export class Store {
  readonly #file: Database.Database;
  readonly #players = new Map<number, SavedPlayer>();
  readonly #changed = new Set<number>();
  readonly #sessions: Map<string, number>;
  readonly #putParts;
  readonly #putEntries;
  #saving: Promise<void> | undefined;
  /** Who has logged in last. */
  newest: number | undefined;

  constructor(file = ':memory:') {
    this.#file = open(file);
    this.#putParts = inserts(this.#file, 'parts', 3);
    this.#putEntries = inserts(this.#file, 'journal', 7);
    this.#sessions = new Map(
      this.#all<{ id: string; player: number }>('SELECT * FROM sessions ORDER BY rowid').map(({ id, player }) => [id, player]),
    );
    this.newest = [...this.#sessions.values()].at(-1);
  }

  /** The player of this device, if he is known. */
  playerOf(footprint: string): number | undefined {
    return this.#all<{ id: number }>('SELECT id FROM players WHERE footprint = ?', footprint)[0]?.id;
  }

  register(footprint: string): void {
    this.#together(() => {
      const player = Number(this.#file.prepare('INSERT INTO players (footprint) VALUES (?)').run(footprint).lastInsertRowid);
      this.#putParts(textsOf(newPlayer()).map((part) => [player, ...part]));
    });
  }

  openSession(player: number): string {
    const session = randomBytes(16).toString('hex');
    this.#file.prepare('INSERT INTO sessions VALUES (?, ?)').run(session, player);
    this.#sessions.set(session, player);
    this.newest = player;
    return session;
  }

  playerIn(session: string): number | undefined {
    return this.#sessions.get(session);
  }

  closeSessions(player: number): void {
    this.#file.prepare('DELETE FROM sessions WHERE player = ?').run(player);
    for (const [session, owner] of this.#sessions) if (owner === player) this.#sessions.delete(session);
  }

  row(player: number): Row {
    const known = this.#players.get(player);
    if (known) return known;
    const parts = this.#all<{ name: string; text: string }>('SELECT name, text FROM parts WHERE player = ?', player);
    const query = 'SELECT id, answer FROM journal WHERE player = ? AND id IS NOT NULL ORDER BY rowid DESC LIMIT ?';
    const answers = this.#all<{ id: string; answer: string }>(query, player, answersKept).reverse();
    const row = new SavedPlayer(
      new Map(parts.map(({ name, text }) => [name, text])),
      new Map(answers.map(({ id, answer }) => [id, answer])),
    );
    this.#players.set(player, row);
    return row;
  }

  /** All that has changed the player's coins, oldest first. */
  journal(player: number): Omit<Entry, 'answer'>[] {
    this.#save();
    return this.#all('SELECT what, id, coins, balance FROM journal WHERE player = ? AND coins <> 0 ORDER BY rowid', player);
  }

  /** Waits until what this player has now is in the file. */
  saved(player: number): Promise<void> {
    this.#changed.add(player);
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
    const changed = [...this.#changed].map((player) => [player, this.#players.get(player)!] as const);
    if (changed.length === 0) return;
    this.#changed.clear();
    try {
      this.#together(() => {
        this.#putParts(changed.flatMap(([player, row]) => Array.from(row.changed, (name) => [player, name, row.parts.get(name)])));
        this.#putEntries(
          changed.flatMap(([player, row]) =>
            row.written.map(({ what, id, answer, coins, balance }) => [player, Date.now(), what, id ?? null, answer, coins, balance]),
          ),
        );
      });
      for (const [, row] of changed) row.isSaved();
    } catch (error) {
      for (const [player] of changed) this.#players.delete(player); // memory is ahead of the file, which counts
      throw error;
    }
  }

  #together(work: () => void): void {
    this.#file.exec('BEGIN');
    try {
      work();
      this.#file.exec('COMMIT');
    } catch (error) {
      this.#file.exec('ROLLBACK');
      throw error;
    }
  }

  #all<T>(query: string, ...values: unknown[]): T[] {
    return this.#file.prepare(query).all(...values) as T[];
  }
}
