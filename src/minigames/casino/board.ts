import type { SceneNode } from '../../engine/nodes/node.ts';
import { TextNode } from '../../engine/text/text-node.ts';
import type { Host } from '../../runtime/host.ts';
import { sum } from '../../runtime/numbers.ts';
import { Observable } from '../../runtime/observable.ts';
import { Random } from '../../runtime/random.ts';
import { play } from '../../runtime/steps.ts';

interface Place {
  readonly node: SceneNode;
  /** The chips that lie there. */
  readonly chip: SceneNode;
  readonly count: TextNode;
}

/** The places of a table, and the chips that the player lays on them. The player first reaches for their chips, then for a place. */
export class ChipBoard {
  /** Chips not yet laid down. */
  readonly free = new Observable(0);
  readonly #laid = new Map<string, number>();
  readonly #places: ReadonlyMap<string, Place>;
  #isLaying = false;

  constructor(
    private readonly host: Host,
    private readonly stack: SceneNode,
    table: SceneNode,
    ids: readonly string[],
  ) {
    this.#places = new Map(
      ids.map((id) => {
        const node = table.find(`place_${id}`);
        const [chip, count] = [node?.find('chip'), node?.findAs(TextNode, 'countTxt')];
        if (!node || !chip || !count) throw new Error(`The casino table has no place "${id}" with a "chip" and a "countTxt".`);
        host.on(node.tapped, () => this.#lay(id));
        return [id, { node, chip, count }];
      }),
    );
    host.on(stack.tapped, () => this.enableButtonChipsTable());
    this.disableButtonChips();
    this.disableButtonChipsTable();
  }

  init(chips: number): void {
    this.free.value = chips;
  }
  get leftFreeChips(): number {
    return this.free.value;
  }
  /** How many places hold chips. */
  get chipsPlaces(): number {
    return this.#laid.size;
  }
  getChipPlaces(): Readonly<Record<string, number>> {
    return Object.fromEntries(this.#laid);
  }
  /** The player has nothing to play with, neither on the table nor beside it. */
  get isEmptyChips(): boolean {
    return this.leftFreeChips === 0 && this.chipsPlaces === 0;
  }

  enableButtonChips(): void {
    this.stack.enabled = true;
    this.stack.state = 'up';
  }
  disableButtonChips(): void {
    this.stack.enabled = false;
    this.stack.state = 'dis';
  }
  enableButtonChipsTable(): void {
    for (const { node } of this.#places.values()) node.enabled = true;
    this.stack.state = 'taken';
  }
  disableButtonChipsTable(): void {
    for (const { node } of this.#places.values()) node.enabled = false;
  }

  /** Gives the player back what lies on the table. */
  clearChips(): void {
    const laid = sum([...this.#laid.values()]);
    this.nextStep(); // first, so that whoever hears of the chips finds the places empty
    this.free.value += laid;
  }

  randomPutChip(random = new Random()): void {
    this.#put(random.pick([...this.#places.keys()])!);
  }

  /** The chips of the round have been played. */
  nextStep(): void {
    this.#laid.clear();
    for (const { node, chip, count } of this.#places.values()) {
      chip.state = 'empty';
      count.text = '';
      node.state = 'plain';
    }
  }

  /** Only places with chips stay bright. */
  unableEmptyPlace(): void {
    for (const [id, { node }] of this.#places) node.state = this.#laid.has(id) ? 'plain' : 'dim';
  }

  updateChipPlaces(winning: readonly string[]): void {
    for (const [id, { node, chip }] of this.#places) {
      if (winning.includes(id)) node.state = 'win';
      if (this.#laid.has(id)) chip.state = winning.includes(id) ? 'win' : 'lose';
    }
  }

  /** A chip is on its way until it lies there: a second tap meanwhile lays no other. */
  async #lay(id: string): Promise<void> {
    if (this.#isLaying || this.leftFreeChips === 0) return;
    this.#isLaying = true;
    try {
      this.#put(id);
      await this.host.animate(play(this.#places.get(id)!.chip, 'put'));
    } finally {
      this.#isLaying = false;
    }
  }

  #put(id: string): void {
    const laid = (this.#laid.get(id) ?? 0) + 1;
    this.#laid.set(id, laid);
    this.free.value--;
    const { chip, count } = this.#places.get(id)!;
    chip.state = 'put';
    count.text = laid > 1 ? String(laid) : '';
    if (this.leftFreeChips === 0) this.disableButtonChipsTable();
  }
}
