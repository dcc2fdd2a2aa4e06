import { SoundNode } from '../../engine/media/sound-node.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import type { Disposable } from '../../runtime/signal.ts';
import { orOfLastReel } from './further-reels.ts';

const lowered = { low: {}, half: { volume: 0.5, ms: 500 }, silent: { volume: 0, ms: 2000, backMs: 500 } };

/** The sounds of a machine, by the ids of the nodes in its sounds scene. All of them end with that scene. */
export class SoundScene {
  readonly #nodes: ReadonlyMap<string, SceneNode>;
  /** Music that plays or waits beneath another one, and what has lowered it. */
  readonly #music = new Map<string, Disposable>();
  #lowered: Disposable | undefined;
  #countedMs = 0;

  constructor(
    private readonly root: SceneNode,
    private readonly hasFurtherReels = () => false,
  ) {
    this.#nodes = new Map(root.all(SceneNode).map((node) => [node.id, node]));
    for (const [id, node] of this.#nodes) node.id = `sounds.${id}`; // so that none is taken for a node of the screen
    root.life.own(() => {
      for (const each of [...this.#music.values(), this.#lowered]) each?.dispose();
    });
  }

  /** The first of these that the machine has, else the last. */
  pick(...ids: readonly string[]): string {
    return ids.find((id) => this.#nodes.has(id)) ?? ids.at(-1)!;
  }

  /** Whether the machine has this one, or silence in its place, for as long as something goes on. Others end by themselves. */
  lasts(id: string): boolean {
    const node = this.#nodes.get(id);
    return node instanceof SoundNode ? node.loop : node !== undefined;
  }

  /** "play"; "stop" or "default"; for music also "low", "half", "silent" and "high". Any other state names a variant: 2 of "win" plays "win_2". */
  enter(id: string, state: string): void {
    const isStop = state === 'stop' || state === 'default';
    if (state === 'high' || state in lowered) return this.#lower(lowered[state as keyof typeof lowered]);
    if (state !== 'play' && !isStop) return this.enter(`${id}_${state}`, 'play');
    const node = this.#nodes.get(this.hasFurtherReels() ? orOfLastReel(id, (each) => this.#nodes.has(each)) : id);
    if (!node) throw new Error(`The machine has no sound "${id}". Give it a clip in the recipe's "sounds", or false.`);
    if (!(node instanceof SoundNode)) return;
    if (node.category !== 'music') return void (node.playing = !isStop);
    if (isStop) {
      this.#music.get(id)?.dispose();
      this.#music.delete(id);
    } else if (!this.#music.has(id)) this.#music.set(id, node.game.sounds.music(node.soundName, node.assets));
  }

  /** Once a frame. The longer a win counts, the higher it sounds. */
  tick(ms: number): void {
    const count = this.#nodes.get('count');
    if (!(count instanceof SoundNode)) return;
    this.#countedMs = count.playing ? this.#countedMs + ms : 0;
    const speed = 1 + (0.6 * this.#countedMs) / (this.#countedMs + 1500);
    if (speed !== count.speed) count.speed = speed;
  }

  #lower(how: (typeof lowered)[keyof typeof lowered] | undefined): void {
    this.#lowered?.dispose();
    this.#lowered = how && this.root.game.sounds.lowerMusic(how);
  }
}
