import { feature, IObservableViewContext } from '../../framework/feature.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { ViewContext } from '../../framework/screen/place.ts';
import { IRemoteAssetsHandler } from '../../framework/views/view.ts';
import { Machine } from '../../machine/api.ts';
import { IGameSession } from '../../net/session.ts';
import { isServed } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { int, or } from '../../runtime/record.ts';
import { config } from '../../runtime/settings.ts';
import { Signal } from '../../runtime/signal.ts';
import { tooLong } from '../../runtime/too-long.ts';
import { actionsOn, type Actions } from '../machine-kit/actions.ts';
import { loadScenes } from '../machine-kit/bonus-game.ts';
import { RoomEvents, SocialBonus, type SocialBonusStepDto, type SocialLiftSittingUserDto } from './api.ts';
import { activator, activatorTS } from './registry.ts';
import type { SocialGameEntry } from './team-game.ts';

const log = logger('SocialBonusGameRootController', Category.MACHINE | Category.RESOURCES);

const TeamConfig = config({ EXTERNAL_GAME_DEFAULT_DOWNLOAD_TIMEOUT_SEC: or(int, 60) });

/** Where the player sees the game: in their machine, or on the floor of the room. */
type SocialBonusLocation = 'UNDEFINED' | 'SLOT' | 'ROOM';

/** The steps of one game, in the order in which they have come. */
interface Running {
  readonly uid: string;
  readonly steps: SocialBonusStepDto[];
  readonly came: Signal;
}

async function requestResources(host: Host, assetsTag: string): Promise<boolean> {
  const seconds = host.get(TeamConfig).EXTERNAL_GAME_DEFAULT_DOWNLOAD_TIMEOUT_SEC;
  // Where a popup is open, the game waits for its end, and that is nobody's delay.
  const haveCome = await covered(host, (me) => {
    const late = me.next(tooLong(seconds * 1000)).then(() => false);
    return me.wait(Promise.race([me.get(IRemoteAssetsHandler).request(assetsTag), late]));
  });
  if (haveCome) return true;
  log.error(`No resources loaded for tag ${assetsTag}`);
  host.publish(SocialBonus.startFailed);
  return false;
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

/** Shows a game from the step that comes first to its end. Steps that come meanwhile wait for their turn. */
async function runLifecycle(host: Host, { config: look, load }: SocialGameEntry, running: Running, users: Users): Promise<void> {
  const { default: game } = await host.wait(load());
  const resources = await loadScenes(host, [look.scenePath]);
  const machine = isServed(host, Machine.current) ? await host.ask(Machine.current) : undefined;
  const show = game({
    host,
    config: look,
    resources,
    actions: actionsFor(look.inRoom, resources),
    ownId: host.get(IGameSession).userId,
    users,
    machineId: machine?.machine ?? 0,
    choose: (choice, request) => host.publish(RoomEvents.playBonus, { uid: running.uid, choice, ...(request && { request }) }),
  });
  for (let isFirst = true; ; isFirst = false) {
    while (running.steps.length === 0) await host.next(running.came);
    if (isFirst) running.steps.splice(0, running.steps.length - 1); // the others have played on while the pictures came
    const step = running.steps.shift()!;
    await host.animate(isFirst ? show.open(step) : show.step(step));
    if (step.gameOver) return;
  }
}

type Users = Map<string, SocialLiftSittingUserDto>;

/** The place of a game: that of the machine itself, or one of its own on the floor. */
async function placeFor(host: Host): Promise<{ location: SocialBonusLocation; place: ViewContext | undefined }> {
  const screen = host.get(IObservableViewContext);
  if (screen.viewContextApplicationState === 'GAME') return { location: 'SLOT', place: screen.viewContext };
  const node = isServed(host, RoomEvents.bonusPlace) ? await host.ask(RoomEvents.bonusPlace) : undefined;
  return node ? { location: 'ROOM', place: host.own(new ViewContext(node)) } : { location: 'UNDEFINED', place: undefined };
}

/** Follows the room: whoever sits plays, whoever stands watches, and both may come in the middle of a game. */
function followRoom(host: Host): void {
  const users: Users = new Map();
  let running: (Running & { readonly host: Host }) | undefined;

  host.on(RoomEvents.roomState, ({ users: now }) => {
    users.clear();
    for (const user of now) users.set(user.userId, user);
  });
  const start = async (me: Host, game: Running, type: string) => {
    const { location, place } = await placeFor(me);
    if (!place) return;
    const key = location === 'SLOT' ? type : `${type}SocialRoom`;
    let entry: SocialGameEntry;
    try {
      entry = activatorTS(key) ?? activator(key);
    } catch (error) {
      log.error('The team game can not begin', error);
      return me.publish(SocialBonus.startFailed);
    }
    const there = me.at(place);
    if (await requestResources(there, entry.config.assetsTag)) await runLifecycle(there, entry, game, users);
  };
  host.on(SocialBonus.step, (step) => {
    const uid = String((step.data as { uid?: unknown } | undefined)?.uid ?? '');
    if (running?.uid !== uid || running.host.ended) {
      if (step.gameOver) return; // there is nothing left to see
      running?.host.end();
      const game = { uid, steps: [], came: new Signal(), host: host.child() };
      running = game;
      game.host.start((me) => start(me, game, step.type).finally(() => game.host.end()));
    }
    running!.steps.push(step);
    running!.came.emit();
  });
  // Who leaves machine or floor leaves the game, too; the next step finds them where they are by then.
  host.on(host.get(IObservableViewContext).viewContextChanged, () => running?.host.end());
}

export default feature({ always: [followRoom] });
