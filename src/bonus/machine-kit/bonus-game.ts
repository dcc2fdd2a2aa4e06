import { solid } from '../../engine/input/touch.ts';
import type { ViewContext } from '../../framework/screen/place.ts';
import { loadScene } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { type Form, int, num, type Of, reader } from '../../runtime/record.ts';
import type { Step } from '../../runtime/steps.ts';
import type { BonusGame, RunningBonusGame } from '../api.ts';
import type { BonusUserInput } from '../engine/input.ts';
import { idsOf } from '../engine/values.ts';
import { showMfeBackgrounds } from '../mfe-background.ts';
import { Play, Preview } from '../server.ts';
import { type Actions, Resources } from './actions.ts';
import { requestFor } from './request.ts';
import { playMiniGame } from './runner.ts';
import type { BonusUserInputWaiter } from './waiters.ts';

/** `RESTORE`: the player was here before. */
export interface BonusStartModel {
  readonly state: 'START' | 'RESTORE';
}
export interface BonusClickModel {
  readonly state: 'CLICK' | 'FINISH';
}

/**
 * One game while it is played: it makes models of the server's answers, and animations of the models.
 * It may keep what it needs from one call to the next; the next game gets a new one.
 */
export interface BonusGameKit<S extends BonusStartModel, C extends BonusClickModel, P = Of<typeof Preview>, A = Of<typeof Play>> {
  buildStartDto(preview: P): S;
  /** Also of the preview, when the player comes back to a game that is over. */
  buildClickDto(play: A, start: S): C;
  /** From the start popup to the moment in which the player may choose. */
  buildStartAnimation(start: S, actions: Actions): Step<Host>;
  /** The board as it was left, without the start popup. */
  buildRestoreAnimation(start: S, actions: Actions): Step<Host>;
  /** Right after an input, before any answer: help pages, a button that locks. */
  buildClickAnimation?(input: BonusUserInput, actions: Actions, start: S): Step<Host>;
  /** After the answer to a choice. The last one ends with the popup that tells the win. */
  buildClickResponseAnimation(click: C, actions: Actions, start: S): Step<Host>;
  readonly waitForUserInput: BonusUserInputWaiter<S, C>;
}

const Info = { roundId: int, gameRound: int, picksLeft: int, seed: num, simpleValues: { winMultiplier: num }, totalWin: num };
/** What most games tell beside their board: `infoOf(preview).seed`. */
export const infoOf = ({ info }: { readonly info: unknown }): Of<typeof Info> => reader(Info)(info, 'the info of a bonus game');

interface MiniGameDescription<S extends BonusStartModel, C extends BonusClickModel, P = Of<typeof Preview>, A = Of<typeof Play>> {
  /** The game's own first; what comes later lies above it, such as popups. */
  readonly scenes: readonly [string, ...string[]];
  /** The node of the machine's scene in which they stand; the whole place where there is none. */
  readonly holder?: string | undefined;
  /** Nodes without which it could not be played, such as "item_[0..18]". */
  readonly needs?: readonly string[];
  readonly plays: (game: RunningBonusGame, host: Host) => BonusGameKit<S, C, P, A>;
}

/** For games whose answers have forms of their own. */
export const miniGameWith =
  <P extends Form, A extends Form>(preview: P, play: A) =>
  <S extends BonusStartModel, C extends BonusClickModel>({
    scenes,
    holder,
    needs = [],
    plays,
  }: MiniGameDescription<S, C, Of<P>, Of<A>>): BonusGame =>
  async (host, game) => {
    const request = requestFor(host, game, preview, play);
    for (let before: Host | undefined; ;) {
      const me = host.child();
      const resources = await loadScenes(me, scenes, holder);
      before?.end();
      before = me;
      for (const id of needs.flatMap(idsOf)) resources.getResource(id);
      await showMfeBackgrounds(
        me,
        game,
        scenes.flatMap((path) => resources.scenes[path] ?? []),
      );
      game.uncover();
      if ((await playMiniGame(me, plays(game, me), resources, request)) !== 'LOST') return;
    }
  };

/** The default export of a game's file: what its scenes are, and how it is played. */
export const miniGame = miniGameWith(Preview, Play);

/**
 * Lays scenes over each other, for as long as the host lives: in its part of the screen, or in a holder of the machine
 * beneath. That is found, too, as "ReelScene": games animate the machine around them.
 */
export async function loadScenes(host: Host, paths: readonly string[], holder?: string): Promise<Resources> {
  const load = (path: string) => loadScene(host, path);
  const roots = await host.wait(Promise.all(paths.map(load)));
  const place = host.place as ViewContext;
  roots[0]!.touch ??= solid; // or a finger beside its buttons would press those of the machine behind it
  const ReelScene = place.stack.at(-1)!.view;
  const into = (holder && ReelScene.find(holder)) || place.view;
  for (const root of roots) into.add(root);
  return new Resources({ ...Object.fromEntries(roots.map((root, i) => [paths[i]!, root])), ReelScene });
}
