import { type Entry, newPlayer, type Row, type Texts, textsOf } from '../../src/stand-in/player.ts';
import { File } from './file.ts';
import { type Known, People } from './people.ts';

/** At least so many answers of each player are at hand for requests that come again. */
const answersKept = 200;

/** A player in memory, and what of them is not in the file yet. */
class SavedPlayer implements Row {
  player?: Row['player'];
  readonly changed = new Set<string>();
  written: Entry[] = [];
  #olderAnswers = new Map<string, string>();

  constructor(
    readonly parts: Map<string, string>,
    private answers: Map<string, string>,
  ) {}

  read(name: string): string | undefined {
    return this.parts.get(name);
  }
  answered(id: string): string | undefined {
    return this.answers.get(id) ?? this.#olderAnswers.get(id);
  }
  write(parts: Texts, entry: Entry): void {
    for (const [name, text] of parts) {
      if (this.parts.get(name) !== text) this.changed.add(name);
      this.parts.set(name, text);
    }
    if (entry.id !== undefined) {
      this.answers.set(entry.id, entry.answer);
      if (this.answers.size >= answersKept) [this.#olderAnswers, this.answers] = [this.answers, new Map()];
    }
    if (entry.id !== undefined || entry.coins) this.written.push(entry);
  }
  isSaved(): void {
    this.changed.clear();
    this.written = [];
  }
}

/**
 * Players and their journals, in one SQLite file, or in memory only.
 * What the requests of one moment change is written as one transaction; `saved` waits for it.
 */
export class Store {
  readonly people: People;
  readonly #file: File;
  readonly #players = new Map<number, SavedPlayer>();
  readonly #changed = new Set<number>();
  readonly #putParts;
  readonly #putEntries;
  #saving: Promise<void> | undefined;

  constructor(path?: string) {
    this.#file = new File(path);
    this.people = new People(this.#file);
    this.#putParts = this.#file.inserts('parts', 3);
    this.#putEntries = this.#file.inserts('journal', 7);
  }

  /** Makes a new player. */
  register(known: Known): number {
    return this.#file.together(() => {
      const player = this.people.add(known);
      this.#putParts(textsOf(newPlayer()).flatMap((part) => [player, ...part]));
      return player;
    });
  }

  row(player: number): Row {
    const known = this.#players.get(player);
    if (known) return known;
    const parts = this.#file.all<{ name: string; text: string }>('SELECT name, text FROM parts WHERE player = ?', player);
    const query = 'SELECT id, answer FROM journal WHERE player = ? AND id IS NOT NULL ORDER BY rowid DESC LIMIT ?';
    const answers = this.#file.all<{ id: string; answer: string }>(query, player, answersKept).reverse();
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
    return this.#file.all('SELECT what, id, coins, balance FROM journal WHERE player = ? AND coins <> 0 ORDER BY rowid', player);
  }

  /** Whether any coin of theirs has come or gone. */
  hasPlayed(player: number): boolean {
    this.#save();
    return this.#file.all('SELECT 1 FROM journal WHERE player = ? AND coins <> 0 LIMIT 1', player).length > 0;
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
    const [parts, entries, now]: [unknown[], unknown[], number] = [[], [], Date.now()];
    for (const [player, row] of changed) {
      for (const name of row.changed) parts.push(player, name, row.parts.get(name));
      for (const { what, id, answer, coins, balance } of row.written) entries.push(player, now, what, id ?? null, answer, coins, balance);
    }
    try {
      this.#file.together(() => {
        this.#putParts(parts);
        this.#putEntries(entries);
      });
      for (const [, row] of changed) row.isSaved();
    } catch (error) {
      for (const [player] of changed) this.#players.delete(player); // memory is ahead of the file, which counts
      throw error;
    }
  }
}
