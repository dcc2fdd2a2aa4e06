/** Plays a machine without a screen, in simulated time, and writes down what its speaker is told. */

import { effects } from '../../assets/sounds/effects.ts';
import type { Sounds as Tracks } from '../../assets/sounds/track.ts';
import { Game } from '../../src/engine/game/game.ts';
import { Sounds } from '../../src/engine/media/sounds.ts';
import type { Speaker, Voice } from '../../src/engine/media/speaker.ts';
import { TextNode } from '../../src/engine/text/text-node.ts';
import { Screen } from '../../src/framework/screen/screen.ts';
import { GameServer, startGame } from '../../src/framework/testkit.ts';
import { Machines } from '../../src/machine/api.ts';
import { useScenes } from '../../src/machine/look/unpacked.ts';
import { machineScreen } from '../../src/machine/open.ts';
import type { Ask } from '../../src/machine/request.ts';
import type { Wanted } from '../../src/machine/stand-in/rulebook.ts';
import { betsOffered, MachineServer } from '../../src/machine/testkit.ts';
import { loadMachine } from '../../src/machines/load.ts';
import { registry } from '../../src/machines/registry.ts';
import { readRulebook } from '../../src/machines/rulebooks.ts';
import { scenesOf } from '../../src/machines/scenes.ts';
import { IFrames } from '../../src/runtime/host.ts';
import { provide } from '../../src/runtime/inject.ts';
import { Random } from '../../src/runtime/random.ts';
import { IGlimmerbayAnalytics, IRequestConveyor } from '../../src/runtime/server.ts';
import { newRow } from '../../src/stand-in/memory.ts';
import { newPlayer } from '../../src/stand-in/player.ts';

/** From this moment on, in seconds, the value goes to `to` within so long. */
export interface Change {
  readonly at: number;
  readonly to: number;
  readonly within: number;
}
/** A sound as the speaker was told to play it. */
export interface Played {
  readonly name: string;
  readonly at: number;
  readonly loop: boolean;
  /** Where in its recording it begins. */
  readonly first: number;
  readonly volumes: Change[];
  readonly speeds: Change[];
  end: number;
}

/** Writes the sounds down in game time, which it takes from `game`. */
function recorder(game: Game, tracks: Tracks, played: Played[]): Speaker {
  const now = () => game.gameTime.totalTime / 1000;
  const voices = new Map<Voice, Played>();
  const lengths = new Map<string, number>();
  const lengthOf = (name: string) => lengths.get(name) ?? lengths.set(name, tracks[name]!().seconds).get(name)!;
  return {
    opened: Promise.resolve(),
    keepsStep: true,
    changesSpeed: true,
    load: async ({ 'audio/ogg': file = '' }) => {
      const name = file.slice('sounds/'.length);
      return ({ volume, loop, speed, inStepWith, ended }) => {
        const [at, length] = [now(), lengthOf(name)];
        const beside = inStepWith && voices.get(inStepWith);
        const first = beside ? (beside.first + at - beside.at) % length : 0;
        const change = (to: number, ms = 0): Change => ({ at: now(), to, within: ms / 1000 });
        const sound: Played = { name, at, loop, first, volumes: [change(volume)], speeds: [change(speed)], end: Infinity };
        const stop = (ms: number) => {
          sound.volumes.push(change(0, ms));
          sound.end = Math.min(sound.end, now() + ms / 1000);
          ended();
        };
        const voice: Voice = {
          fade: (to, ms) => void sound.volumes.push(change(to, ms)),
          speed: (to) => void sound.speeds.push(change(to)),
          stop,
        };
        if (!loop) {
          sound.end = at + length / speed;
          game.at(1000 * sound.end, ended);
        }
        played.push(sound);
        voices.set(voice, sound);
        return voice;
      };
    },
  };
}

/** What a machine is asked for in a minute: mostly little, and a great win where it has those. */
const usual: readonly Wanted[] = ['nothing', 'win', 'nothing', 'win', 'hugeWin', 'nothing', 'win', 'nothing', 'nothing', 'win'];
const pause = 500; // ms between two spins
const patience = 3000; // ms that the player watches a popup before they tap its last button
const quickStop = { every: 3, after: 450 }; // spins, and ms

export async function playMinute(id: number, tracks: Tracks, seconds = 60): Promise<Played[]> {
  const [machine, rulebook] = [await loadMachine(id), await readRulebook(id)];
  Object.defineProperty(TextNode.prototype, 'paint', { configurable: true, value() {} });
  const { session, tap, tappable } = await startGame([], new GameServer());
  const game = session.get(Game);
  useScenes(game, await scenesOf(registry[id]!));

  const known: Tracks = { ...effects, ...tracks };
  const asset = (_: string, name: string) => {
    if (!known[name]) throw new Error(`There is no sound "${name}".`);
    return { type: 'sound', name, folder: 'sounds', urls: { 'audio/ogg': name } };
  };
  Object.defineProperty(game.content, 'sounds', { value: Object.keys(known) });
  Object.assign(game.content, { asset });
  const played: Played[] = [];
  game.sounds = new Sounds(game, recorder(game, known, played));

  const server = new MachineServer(() => rulebook, new Random(id), newRow(newPlayer(1e9)));
  const host = session.at(session.get(Screen).main).open('GAME', [
    provide(IFrames, () => game.framePulse),
    provide(IRequestConveyor, () => ({
      send: async ({ path, args }) =>
        path.startsWith(`${id}/`)
          ? server.ask(id, { ...(args as Ask), args: args as NonNullable<Ask['args']>, route: path.slice(`${id}/`.length) })
          : betsOffered(),
    })),
    provide(IGlimmerbayAnalytics, () => ({ logEvent() {} })),
  ]);
  const begin = game.gameTime.totalTime;
  const time = () => game.gameTime.totalTime - begin;
  void machineScreen(host, machine).catch(() => {});

  const wishes = usual.filter((outcome) => String(outcome) in rulebook.deals);
  let [spins, pressedAt, idleAt, isSpinning, readyAt] = [0, 0, 0, false, 0];
  host.on(Machines.spinStarted, () => void (isSpinning = true));
  host.on(Machines.spinEnded, () => {
    isSpinning = false;
    idleAt = time();
  });
  while (time() < 1000 * seconds) {
    for (let i = 0; i < 5; i++) await new Promise((done) => setImmediate(done, game.frame(20)));
    const buttons = tappable();
    const isReady = buttons.some((name) => name.endsWith('#spinBtn'));
    if (isReady) readyAt = time();
    if (!isReady && time() > readyAt + patience && buttons.length > 0) {
      readyAt = time();
      await tap(buttons.at(-1)!);
    } else if (isReady && !isSpinning && time() > idleAt + pause) {
      server.force(wishes[spins++ % wishes.length]!);
      pressedAt = time();
      await tap('spinBtn');
    } else if (isReady && isSpinning && spins % quickStop.every === 0 && time() > pressedAt + quickStop.after) {
      pressedAt = Infinity;
      await tap('spinBtn');
    }
  }
  session.end();
  return played.filter(({ at }) => at < begin / 1000 + seconds).map((sound) => shifted(sound, begin / 1000));
}

function shifted(sound: Played, by: number): Played {
  const earlier = (change: Change) => ({ ...change, at: change.at - by });
  return { ...sound, at: sound.at - by, end: sound.end - by, volumes: sound.volumes.map(earlier), speeds: sound.speeds.map(earlier) };
}
