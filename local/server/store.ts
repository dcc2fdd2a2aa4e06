import { randomBytes } from 'node:crypto';
import Database from 'libsql';
import { newRow, type Row } from '../../src/stand-in/player.ts';

/** Texts in memory, which know what of them is not in the file yet. */
class Texts extends Map<string, string> {
  readonly changed = new Set<string>();

  constructor(private readonly most = Infinity) {
    super();
  }
  override set(name: string, text: string): this {
    if (this.get(name) === text) return this;
    this.changed.add(name);
    if (this.size === this.most) {
      const [oldest] = this.keys() as Iterable<string> as [string];
      this.delete(oldest);
      this.changed.add(oldest);
    }
    return super.set(name, text);
  }
}
/** So many answers of each player are kept for requests that come again. */
const answersKept = 200;
const newTexts = () => ({ parts: new Texts(), answers: new Texts(answersKept) });
const kinds = ['parts', 'answers'] as const;

const tables = `
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = NORMAL;
  CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY, footprint TEXT UNIQUE);
  CREATE TABLE IF NOT EXISTS sessions (id TEXT PRIMARY KEY, player INTEGER);
  CREATE TABLE IF NOT EXISTS parts (player INTEGER, name TEXT, text TEXT, PRIMARY KEY (player, name));
  CREATE TABLE IF NOT EXISTS answers (player INTEGER, name TEXT, text TEXT, PRIMARY KEY (player, name));
  CREATE TABLE IF NOT EXISTS journal (player INTEGER, at INTEGER, what TEXT, coins INTEGER, balance INTEGER);
`;

/** One line for each time that a player's coins have changed. */
export interface Entry {
  readonly player: number;
  readonly what: string;
  readonly coins: number;
  readonly balance: number;
}

/**
 * Players, their sessions and the journal of their coins, in one SQLite file, or in memory only.
 * What the requests of one moment change is written as one transaction; `saved` waits for it.
 */
export class Store {
  readonly #file: Database.Database;
  readonly #players = new Map<number, ReturnType<typeof newTexts>>();
  readonly #changed = new Set<number>();
  readonly #sessions: Map<string, number>;
  readonly #writes;
  #journal: Entry[] = [];
  #saving: Promise<void> | undefined;

  constructor(file = ':memory:') {
    this.#file = new Database(file);
    this.#file.exec(tables);
    const each = (query: (kind: string) => string) => ({
      parts: this.#file.prepare(query('parts')),
      answers: this.#file.prepare(query('answers')),
    });
    this.#writes = {
      put: each((kind) => `INSERT OR REPLACE INTO ${kind} VALUES (?, ?, ?)`),
      remove: each((kind) => `DELETE FROM ${kind} WHERE player = ? AND name = ?`),
      note: this.#file.prepare('INSERT INTO journal VALUES (?, ?, ?, ?, ?)'),
    };
    this.#sessions = new Map(this.#all<{ id: string; player: number }>('SELECT * FROM sessions').map(({ id, player }) => [id, player]));
  }

  /** The player of this device, if he is known. */
  playerOf(footprint: string): number | undefined {
    return this.#all<{ id: number }>('SELECT id FROM players WHERE footprint = ?', footprint)[0]?.id;
  }

  register(footprint: string): number {
    const player = Number(this.#file.prepare('INSERT INTO players (footprint) VALUES (?)').run(footprint).lastInsertRowid);
    const row = this.row(player);
    for (const [name, text] of newRow().parts) row.parts.set(name, text);
    this.#changed.add(player);
    this.#save();
    return player;
  }

  openSession(player: number): string {
    const session = randomBytes(16).toString('hex');
    this.#file.prepare('INSERT INTO sessions VALUES (?, ?)').run(session, player);
    this.#sessions.set(session, player);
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
    const texts = newTexts();
    for (const kind of kinds) {
      const rows = this.#all<{ name: string; text: string }>(`SELECT name, text FROM ${kind} WHERE player = ? ORDER BY rowid`, player);
      for (const { name, text } of rows) texts[kind].set(name, text);
      texts[kind].changed.clear();
    }
    this.#players.set(player, texts);
    return texts;
  }

  note(entry: Entry): void {
    this.#journal.push(entry);
  }

  journal(player: number): Entry[] {
    this.#save();
    return this.#all('SELECT player, what, coins, balance FROM journal WHERE player = ? ORDER BY rowid', player);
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
    const { put, remove, note } = this.#writes;
    const [players, entries] = [[...this.#changed], this.#journal];
    this.#changed.clear();
    this.#journal = [];
    this.#file.exec('BEGIN');
    try {
      for (const player of players)
        for (const kind of kinds) {
          const texts = this.#players.get(player)![kind];
          for (const name of texts.changed) {
            const text = texts.get(name);
            if (text === undefined) remove[kind].run(player, name);
            else put[kind].run(player, name, text);
          }
          texts.changed.clear();
        }
      for (const { player, what, coins, balance } of entries) note.run(player, Date.now(), what, coins, balance);
      this.#file.exec('COMMIT');
    } catch (error) {
      this.#file.exec('ROLLBACK');
      for (const player of players) this.#players.delete(player); // memory is ahead of the file, which counts
      throw error;
    }
  }

  #all<T>(query: string, ...values: unknown[]): T[] {
    return this.#file.prepare(query).all(...values) as T[];
  }
}
