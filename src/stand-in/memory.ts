import { Signal } from '../runtime/signal.ts';
import { newPlayer, type Player } from './player.ts';
import { SavedParts } from './saved-parts.ts';
import { changesOf, type Push, type Row, type World } from './storage.ts';
import { answerTo } from './transaction.ts';

/** The players of a test. */
export class MemoryWorld implements World {
  readonly switched = new Map<string | number, boolean>();
  readonly pushed = new Signal<Push & { readonly to: number }>();
  readonly #rows: Row[] = [];

  constructor() {
    this.add();
  }

  row(id: number): Row | undefined {
    return this.#rows[id];
  }

  add(player = newPlayer(undefined, this.#rows.length)): Row {
    const saved = new SavedParts();
    saved.apply(changesOf(player, saved));
    const answers = new Map<string, string>();
    const row: Row = {
      id: this.#rows.length,
      world: this,
      saved,
      answered: (id) => answers.get(id),
      write: (_, { id, answer }, pushes) => {
        if (id !== undefined) answers.set(id, answer);
        for (const push of pushes) this.pushed.emit({ ...push, to: row.id });
      },
    };
    this.#rows.push(row);
    return row;
  }
}

/** A player who is alone in their world. */
export const newRow = (player?: Player): Row => new MemoryWorld().add(player);

/** Serves one request within this process. */
export const serve = <R>(row: Row, work: (player: Player) => R, id?: string): R => JSON.parse(answerTo(row, work, 'request', id)) as R;
