import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import { int, flag, list, reader } from '../../runtime/record.ts';
import { Signal } from '../../runtime/signal.ts';
import { type MarkupElementDescriptor, type Moment, nodesOf, type RoundDescription } from './description.ts';
import { type MarkupSelection, selectionOf, waitForUserInput } from './input.ts';
import type { MarkupMiniGame } from './mini-game.ts';
import { nodeIn, Resources } from './resources.ts';

const Item = { itemId: int, info: { selected: flag } };
const readBoard = reader({ items: list(Item), selectedItems: list(Item) });
/** The items that were chosen before the game was left. */
function restoredIn(preview: unknown): number[] {
  const { items, selectedItems } = readBoard(preview);
  const ids = [...items.filter(({ info }) => info.selected), ...selectedItems].map(({ itemId }) => itemId);
  return [...new Set(ids)];
}

interface Touchable {
  readonly element: MarkupElementDescriptor;
  readonly index: number;
  readonly node: SceneNode;
}

/** One round of a game: it shows its scene, and lasts until its description says that it is over. */
export class MarkupRound {
  readonly onEnded = new Signal<MarkupRound>();
  readonly #host: Host;
  readonly #playing: Host;
  readonly #resources: Resources;
  #scene: SceneNode | undefined;

  constructor(
    private readonly game: MarkupMiniGame,
    readonly description: RoundDescription,
  ) {
    this.#host = game.host.child();
    this.#playing = this.#host.child();
    this.#resources = new Resources(this.#host);
  }

  get type(): RoundDescription['type'] {
    return this.description.type;
  }
  get jump(): boolean {
    return this.description.jump;
  }
  get scene(): SceneNode | undefined {
    return this.#scene;
  }

  /** Nobody waits for the player any more; the scene stays. */
  stop(): void {
    this.#playing.end();
  }
  /** Takes away all that the round has shown. */
  clear(): void {
    this.#host.end();
    this.#scene = undefined;
  }

  async play(): Promise<void> {
    if (await this.#playing.run((me) => this.#play(me))) this.onEnded.emit(this);
  }

  /** Answers whether it has been played to its end. */
  async #play(me: Host): Promise<boolean> {
    const { game, description } = this;
    const all = await this.#load(me);
    game.onRoundLoaded.emit(this);
    if (description.dim > 0) game.dimScene(game.root, true, description.dim);

    let chosen = restoredIn(game.variables('preview'));
    const restore = async () => {
      game.know({ isRestored: chosen.length > 0, selection: selectionOf(chosen, { restoredIndex: chosen, restoreDefaults: true }) });
      await this.#show(chosen.length > 0 ? 'restore' : 'start');
    };
    await restore();
    game.onRoundReady.emit(this);

    // A game whose end the player has not seen is found on its last board.
    while (!(chosen.length > 0 && game.holds(description.until))) {
      const selection = await this.#choice(me, all, chosen);
      if (!selection) return false;
      game.lockGame(true);
      game.know({ selection });
      game.onUserSelection.emit(selection);
      await this.#show('select');
      if (selection.userActionType === 'PLAY') {
        const answer = await me.wait(game.options.request.miniGameActionRequest(selection.valueToServer));
        if (answer === undefined) {
          await game.preview();
          chosen = restoredIn(game.variables('preview'));
          await restore();
        } else {
          chosen = [...selection.allSelectedIndex];
          game.know({ answer });
          await this.#show('answer');
        }
      }
      game.lockGame(false);
      if (game.holds(description.until)) break;
    }

    await this.#show('end');
    if (description.dim > 0) game.dimScene(game.root, false);
    return true;
  }

  #show(moment: Moment): Promise<void> {
    return this.game.show(this.description.states[moment], { root: this.game.root, resources: this.#resources });
  }

  async #load(me: Host): Promise<Touchable[]> {
    const { source, elements } = this.description.template;
    const scene = (this.#scene = await me.wait(this.#resources.load(this.description.name, source)));
    this.game.root.add(scene);
    const touchables = elements
      .filter(({ type }) => type !== 'NULL')
      .map((element) => nodesOf(element).map(async ([index, id]) => ({ element, index, node: await this.#nodeOf(scene, element, id) })));
    return me.wait(Promise.all(touchables.flat()));
  }

  async #nodeOf(scene: SceneNode, { behaviour, template, placeHolder, creation }: MarkupElementDescriptor, id: string) {
    const holder = placeHolder ? nodeIn(scene, placeHolder) : scene;
    const node = behaviour === 'DYNAMIC' ? await this.#resources.load(id, template) : holder && nodeIn(holder, id);
    if (!node || !holder) throw new Error(`Round "${this.description.name}": its scene has no "${node ? placeHolder : id}".`);
    if (behaviour === 'DYNAMIC') holder.add(node);
    if (creation) node.state = creation;
    return node;
  }

  /** An item can be chosen once, a button again and again. */
  async #choice(me: Host, all: readonly Touchable[], before: readonly number[]): Promise<MarkupSelection | undefined> {
    const live = all.filter(({ element, index }) => element.type === 'BUTTON' || !before.includes(index));
    const input = await waitForUserInput(me, async (one) => {
      const { element, index, node } = await one.choiceFrom(live, (item) => item.node.tapped);
      return selectionOf([index], {
        allSelectedIndex: element.type === 'ITEM' ? [...before, index] : before,
        sendType: element.sendValue,
        valueToServer: element.sendValue === 'NONE' ? -1 : index,
        id: node.id,
      });
    });
    return 'index' in input ? input : undefined;
  }
}
