import type { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import { assetName, choice, registerMethods, registerProperties } from '../nodes/properties.ts';
import { PLAY_SOUND } from '../scenes/vocabulary.ts';
import { isGreatMoment, type SoundHandle, type VoiceCategory } from './sounds.ts';

/** A node that is heard. */
export interface Audible {
  /** Its own volume or one around it has changed. */
  tune(): void;
}

/** Makes all sounds and videos in it softer. */
export class SoundVolumeNode extends SceneNode {
  #volume = 1;

  get volume(): number {
    return this.#volume;
  }
  set volume(volume: number) {
    this.#volume = volume;
    this.#tuneAll();
  }
  override add(child: SceneNode): void {
    super.add(child);
    this.#tuneAll();
  }
  #tuneAll(): void {
    for (const node of this.all(SceneNode)) (node as Partial<Audible>).tune?.();
  }
}

export const volumeAround = (node: SceneNode | undefined): number =>
  node ? (node instanceof SoundVolumeNode ? node.volume : 1) * volumeAround(node.parent) : 1;

/** A sound that belongs to a scene: its states start and stop it, and it ends with the scene. */
export class SoundNode extends SceneNode implements Audible {
  soundName = '';
  /** While it plays, call `tune` after changing one of these two. */
  loop = false;
  category: VoiceCategory = 'effect';
  #volume = 1;
  #speed = 1;
  #sound: SoundHandle | undefined;

  constructor(game: Game) {
    super(game);
    this.life.own(() => this.#stop());
  }

  get volume(): number {
    return this.#volume;
  }
  set volume(volume: number) {
    this.#volume = volume;
    this.tune();
  }

  /** 1 as it was recorded; more is higher. */
  get speed(): number {
    return this.#speed;
  }
  set speed(speed: number) {
    this.#speed = speed;
    this.tune();
  }

  get #wish() {
    return { loop: this.loop, category: this.category, speed: this.#speed, volume: this.#volume * volumeAround(this) };
  }
  tune(): void {
    if (this.playing) this.#sound!.change(this.#wish);
  }

  /** A fanfare that is cut short fades. */
  #stop(ms = this.loop ? 30 : 150): void {
    this.#sound?.stop(ms);
  }

  /** A loop that plays goes on; any other sound starts again. */
  get playing(): boolean {
    return this.#sound?.isOver === false;
  }
  set playing(isWanted: boolean) {
    if (isWanted && this.loop && this.playing) return;
    this.#stop(isWanted ? 10 : undefined); // two beginnings at once would be louder than a device can play
    this.#sound = isWanted ? this.game.sounds.play(this.soundName, { ...this.#wish, from: this.assets }) : undefined;
  }
}

registerProperties(SoundNode, {
  SoundName: assetName((node, name) => (node.soundName = name)),
  Volume: ['FLOAT', 'volume'],
  Playing: { type: 'BOOL', turn: 1, get: ({ playing }) => playing, set: (node, playing) => void (node.playing = playing) },
});
registerProperties(
  SoundNode,
  { Loop: ['BOOL', 'loop'], Category: choice('category', ['effect', 'music', 'video', 'effect', 'voice']) },
  (node) => node.tune(),
);
registerProperties(SoundVolumeNode, { Volume: ['FLOAT', 'volume'] });
/** The last one that each node has begun. It fades with the node: who leaves a celebration early doesn't hear it over the next spin. */
const fanfares = new WeakMap<SceneNode, SoundHandle>();
registerMethods(SceneNode, {
  [PLAY_SOUND](node, name, volume = 1) {
    const sound = node.game.sounds.play(String(name), { volume: Number(volume) * volumeAround(node), from: node.assets });
    if (!isGreatMoment(String(name))) return;
    if (!fanfares.has(node)) node.life.own(() => fanfares.get(node)?.stop(500));
    fanfares.set(node, sound);
  },
});
registerMethods(SoundNode, { Play: (node) => void (node.playing = true), Stop: (node) => void (node.playing = false) });
