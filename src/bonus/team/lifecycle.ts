import { answered } from '../../framework/motion/motion.ts';
import { IGameSession } from '../../net/session.ts';
import type { Host } from '../../runtime/host.ts';
import { Signal } from '../../runtime/signal.ts';
import { actionsOn, type Actions } from '../machine-kit/actions.ts';
import { loadScenes } from '../machine-kit/bonus-game.ts';
import { RoomEvents, type SocialBonusStepDto, type SocialLiftSittingUserDto } from './api.ts';
import { Payout } from './payout.ts';
import type { SocialGameEntry } from './team-game.ts';

/** One game, for as long as the player sees it: its steps wait in the order in which they have come. */
export class RunningGame {
  readonly steps: SocialBonusStepDto[] = [];
  readonly came = new Signal();
  readonly payout: Payout;
  readonly ownId: string;
  #isOpen = false;

  constructor(
    readonly uid: string,
    readonly host: Host,
  ) {
    this.payout = new Payout(host);
    this.ownId = host.get(IGameSession).userId;
  }

  /** The player is one of the team. */
  get isOwn(): boolean {
    return this.steps.some(({ playingUsers }) => playingUsers.includes(this.ownId));
  }
  /** The player has it before them. */
  get isShown(): boolean {
    return this.#isOpen && !this.host.ended;
  }
  open(): void {
    this.#isOpen = true;
    if (this.isOwn) this.payout.hold();
  }

  hear(step: SocialBonusStepDto): void {
    this.steps.push(step);
    this.came.emit();
  }
}

/** In a room the games of the others are heard from afar. */
const distance = 0.45;
function actionsFor(inRoom: boolean, resources: Parameters<typeof actionsOn>[0]): Actions {
  const actions = actionsOn(resources);
  if (!inRoom) return actions;
  return {
    ...actions,
    sound: (id) => () => {
      const node = resources.getResource(id) as { volume?: number };
      if (node.volume === 1) node.volume = distance;
      actions.sound(id)();
    },
  };
}

interface Surroundings {
  readonly users: ReadonlyMap<string, SocialLiftSittingUserDto>;
  /** The machine that stands in the room. */
  readonly machineId: number;
  /** Waits until the game may cover what the player sees. */
  turn(): Promise<void>;
  /** The player has seen enough of it. */
  leave(): void;
}

/** Shows a game from the step that comes first to its end. */
export async function runLifecycle(
  host: Host,
  { config, load }: SocialGameEntry,
  running: RunningGame,
  { users, machineId, turn, leave }: Surroundings,
): Promise<void> {
  const { uid, ownId, steps, payout } = running;
  const { default: game } = await host.wait(load());
  await host.wait(turn());
  const resources = await loadScenes(host, [config.scenePath]);
  running.open();
  const actions = actionsFor(config.inRoom, resources);
  if (!config.inRoom) host.on(resources.getResource('btn_leave').tapped, leave);
  const show = game({
    host,
    config,
    resources,
    actions,
    ownId,
    users,
    machineId,
    choose: (choice, request) => host.publish(RoomEvents.playBonus, { uid, choice, ...(request && { request }) }),
    countWin: (textId, multiplier) =>
      answered(
        () => payout.coins(multiplier > 0),
        (coins) => [coins > 0 && actions.count(textId, 0, coins, 900), () => payout.release()],
      ),
  });
  for (let isFirst = true; ; isFirst = false) {
    while (steps.length === 0) await host.next(running.came);
    if (isFirst) steps.splice(0, steps.length - 1); // the others have played on meanwhile
    const step = steps.shift()!;
    await host.animate(isFirst ? show.open(step) : show.step(step));
    if (step.gameOver) return;
  }
}
