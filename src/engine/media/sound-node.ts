import type { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import type { Sound, Wish } from './sounds.ts';

/** A sound that belongs to a scene: its states start and stop it, and it ends with the scene. */
export class SoundNode extends SceneNode {
  soundName = '';
  wish: Wish = {};
  #sound: Sound | undefined;

  constructor(game: Game) {
    super(game);
    this.life.own(() => this.#sound?.stop());
  }

  /** A loop that plays goes on; any other sound starts again. */
  get playing(): boolean {
    return this.#sound?.isOver === false;
  }
  set playing(isWanted: boolean) {
    if (isWanted && this.wish.loop && this.playing) return;
    this.#sound?.stop();
    this.#sound = isWanted ? this.game.sounds.play(this.soundName, { ...this.wish, from: this.assets }) : undefined;
  }
}
