import type { Host } from '../../runtime/host.ts';
import { Unreachable } from '../../runtime/server.ts';
import { waitForUserInput } from '../engine/input.ts';
import type { MiniGameRequest } from '../server.ts';
import { actionsOn, type Resources } from './actions.ts';
import type { BonusClickModel, BonusGameKit, BonusStartModel } from './bonus-game.ts';

/** Some games choose by themselves, and would press a server in trouble without end. */
const lostMs = 500;

/**
 * Plays a game to its end, and gives its last model; nothing when the wait for the player was cancelled.
 * After a choice without an answer nobody knows how the board stands: a `LOST` game is begun anew, and its preview tells.
 *
 *   preview ─▶ start or restore ─▶ input ─▶ its animation ─▶ choice to the server ─▶ the answer's animation ─▶ input … FINISH
 */
export async function playMiniGame<S extends BonusStartModel, C extends BonusClickModel, P extends object, A extends object>(
  host: Host,
  kit: BonusGameKit<S, C, P, A>,
  resources: Resources,
  request: MiniGameRequest<P, A>,
): Promise<C | 'LOST' | undefined> {
  const actions = actionsOn(resources);
  const respond = async (play: A, start: S) => {
    const click = kit.buildClickDto(play, start);
    await host.animate(kit.buildClickResponseAnimation(click, actions, start));
    return click;
  };
  const preview = await host.wait(request.startMiniGameRequest());
  if (!preview) throw new Unreachable('Nobody tells how the bonus game stands.');
  const start = kit.buildStartDto(preview);
  await host.animate(start.state === 'START' ? kit.buildStartAnimation(start, actions) : kit.buildRestoreAnimation(start, actions));
  if ('gameOver' in preview && preview.gameOver) return respond(preview as object as A, start);

  for (let click: C | undefined; ;) {
    const input = await waitForUserInput(host, (me) => kit.waitForUserInput(me, resources, start, click));
    if (input.userChoose < 0) return undefined;
    await host.animate(kit.buildClickAnimation?.(input, actions, start));
    if (input.userActionType !== 'PLAY') continue;
    const play = await host.wait(request.miniGameActionRequest(input.userChoose));
    if (!play) {
      await host.delay(lostMs);
      return 'LOST';
    }
    click = await respond(play, start);
    if (click.state === 'FINISH') return click;
  }
}
