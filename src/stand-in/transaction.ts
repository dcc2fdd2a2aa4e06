import { clock } from '../runtime/clock.ts';
import { current } from './current-transaction.ts';
import { type Kept, newPlayer, type Player } from './player.ts';
import { changesOf, type Entry, type Push, type Row, type World } from './storage.ts';

/** `records`: of a part that was only touched, what may have changed in it. */
type Part = [name: string, part: unknown, records: object[] | undefined, usedIn: number];

/** What is kept of a player, each part read when somebody first asks for it: a spin need not carry a hundred machines. */
class Parts implements Kept {
  /** Since the request began. Only these can have changed. */
  used: Part[] = [];
  readonly #parts = new Map<string, Part>();
  #request = 0;

  constructor(private readonly row: Row) {}

  get(name: string): unknown {
    const part = this.#find(name);
    return part && this.#use(part)[1];
  }
  peek(name: string): unknown {
    return this.#find(name)?.[1];
  }
  has(name: string): boolean {
    return this.#find(name) !== undefined;
  }
  touch(name: string, record: object): void {
    const part = this.#find(name)!;
    if (part[3] !== this.#request) this.#use(part)[2] = [record];
    else if (part[2]?.includes(record) === false) part[2].push(record);
  }
  set(name: string, value: unknown): void {
    const part = this.#find(name) ?? this.#add(name, value);
    this.#use(part)[1] = value;
  }
  *[Symbol.iterator](): Iterator<readonly [string, unknown]> {
    for (const [name, part] of this.#parts.values()) yield [name, part];
  }

  beginRequest(): void {
    this.used = [];
    this.#request++;
  }

  #find(name: string): Part | undefined {
    const known = this.#parts.get(name);
    if (known) return known;
    const saved = this.row.saved.read(name);
    return saved === undefined ? undefined : this.#add(name, saved);
  }
  #add(name: string, value: unknown): Part {
    const part: Part = [name, value, undefined, 0];
    this.#parts.set(name, part);
    return part;
  }
  #use(part: Part): Part {
    if (part[3] !== this.#request) this.used.push(part);
    part[2] = undefined;
    part[3] = this.#request;
    return part;
  }
}

/** What one request does to one player. */
interface Change {
  readonly row: Row;
  readonly player: Player;
  readonly before: Pick<Player, 'coins' | 'level'>;
  readonly pushes: Push[];
  items?: Record<string, number>;
}

/** All that one request does, to whichever players. */
export class Transaction {
  readonly #changes = new Map<number, Change>();

  constructor(readonly world: World) {}

  /** Whatever is done to this player from now on is part of the transaction. */
  player(id: number): Player | undefined {
    return this.#changeOf(id)?.player;
  }

  push(to: number, push: Push): void {
    this.#changeOf(to)?.pushes.push(push);
  }

  /** For the journal. */
  book(player: number, skuId: string, amount: number): void {
    const items = (this.#changeOf(player)!.items ??= {});
    items[skuId] = (items[skuId] ?? 0) + amount;
  }

  commit(asker: number, { what, id, answer }: Pick<Entry, 'what' | 'id' | 'answer'>): void {
    // All texts first: one that cannot be made must leave every row as it was.
    const writes = Array.from(this.#changes.values(), (change) => {
      const { player, before } = change;
      if (!Number.isFinite(player.coins)) throw new RangeError(`${what} would leave player ${player.id} with ${player.coins} coins.`);
      if (player.id !== asker && (player.coins !== before.coins || player.level !== before.level)) player.changes++;
      const changes = changesOf(player, change.row.saved, (player.kept as Parts).used);
      return [change, changes, changes.length > 0 ? JSON.stringify(changes) : undefined] as const;
    });
    for (const [{ row, player, before, pushes, items }, changes, text] of writes) {
      const [coins, balance] = [player.coins - before.coins, player.coins];
      row.saved.apply(changes);
      row.write(
        text,
        row.id === asker ? { what, id, answer, coins, balance, items } : { what, id: undefined, answer: '', coins, balance, items },
        pushes,
      );
    }
  }

  /** The next request reads the players as they were. */
  rollBack(): void {
    for (const { row } of this.#changes.values()) row.player = undefined;
  }

  #changeOf(id: number): Change | undefined {
    const known = this.#changes.get(id);
    const row = known ? undefined : this.world.row(id);
    if (!row) return known;
    const player = (row.player ??= {
      ...newPlayer(undefined, id),
      ...(row.saved.read('player') as Player | undefined),
      kept: new Parts(row),
    } as Player);
    (player.kept as Parts).beginRequest();
    const change = { row, player, before: { coins: player.coins, level: player.level }, pushes: [] };
    this.#changes.set(id, change);
    return change;
  }
}

/**
 * Serves one request and gives the text of its answer. What `work` does, to this player and to others, is saved as a whole,
 * or not at all if it throws. A request that comes again, known by its id, gets the answer that it had, and nothing happens twice.
 */
export function answerTo(row: Row, work: (player: Player) => unknown, what: string, id?: string): string {
  const before = id === undefined ? undefined : row.answered(id);
  if (before !== undefined) return before;
  if (current.transaction) throw new TypeError(`${what} was begun within another request. Use playerWith(id) to reach another player.`);
  const transaction = (current.transaction = new Transaction(row.world));
  try {
    const player = transaction.player(row.id)!;
    player.changes++;
    const answer = clock.atOnce(() => JSON.stringify(work(player)) ?? 'null');
    current.transaction = undefined;
    transaction.commit(row.id, { what, id, answer });
    return answer;
  } catch (error) {
    current.transaction = undefined;
    transaction.rollBack();
    throw error;
  }
}
