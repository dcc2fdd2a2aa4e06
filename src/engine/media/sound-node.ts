import type { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import { assetName, choice, registerMethods, registerProperties } from '../nodes/properties.ts';
import type { Sound, VoiceCategory } from './sounds.ts';

/** A sound that belongs to a scene: its states start and stop it, and it ends with the scene. */
export class SoundNode extends SceneNode {
  soundName = '';
  /** Both count from the next time that it starts. */
  loop = false;
  category: VoiceCategory = 'effect';
  #volume = 1;
  #sound: Sound | undefined;

  constructor(game: Game) {
    super(game);
    this.life.own(() => this.#sound?.stop());
  }

  get volume(): number {
    return this.#volume;
  }
  set volume(volume: number) {
    this.#volume = volume;
    if (this.playing) this.game.sounds.change(this.#sound!, volume);
  }

  /** A loop that plays goes on; any other sound starts again. */
  get playing(): boolean {
    return this.#sound?.isOver === false;
  }
  set playing(isWanted: boolean) {
    if (isWanted && this.loop && this.playing) return;
    const { loop, category, volume, assets: from } = this;
    this.#sound?.stop();
    this.#sound = isWanted ? this.game.sounds.play(this.soundName, { loop, category, volume, from }) : undefined;
  }
}

registerProperties(SoundNode, {
  SoundName: assetName((node, name) => (node.soundName = name)),
  Loop: ['BOOL', 'loop'],
  Volume: ['FLOAT', 'volume'],
  Category: choice('category', ['effect', 'music', 'voice', 'video']),
  Playing: { type: 'BOOL', turn: 1, get: ({ playing }) => playing, set: (node, playing) => void (node.playing = playing) },
});
registerMethods(SoundNode, { Play: (node) => void (node.playing = true), Stop: (node) => void (node.playing = false) });
