import { BonusGames } from '../../bonus/api.ts';
import { keyIn } from '../../bonus/progress-map/keys.ts';
import { bonusTypes, mapFeatures } from '../../bonus/progress-map/pinecrest.ts';
import { ProgressMapServer } from '../../bonus/progress-map/server.ts';
import { Metrics } from '../../features/diagnostics/event-stream-bridge/api.ts';
import { isQuestEdition, MachinesBottomPanel, ProgressMap, SlotActivities } from '../../machine/api.ts';
import { waitEvent } from '../../machine/kit/bus.ts';
import { openMapDue } from '../../machine/kit/progress-bar.ts';
import { feature } from '../../machine/machine.ts';
import { playSound, tooltip } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { answer, isServed, request, topic } from '../../runtime/bus.ts';
import { Category, logger } from '../../runtime/log.ts';

const log = logger('SummitSignpostsMap', Category.MACHINE);

export const mapKey = 'PINECREST';
export const mapButton = 'btn_map';
export const infoTip = 'slot/map/info.object';
const channel = 'SummitSignpostsMapBonus';
const owner = 'map bonus';

export type MapResult = 'NOTHING' | 'CLOSED';
export const SummitMap = topic('SUMMIT_SIGNPOSTS', {
  /** Opens the machine's map, and answers when the player is back. */
  open: request<void, MapResult>('OPEN_MAP_REQUEST', 'CLOSED'),
});

interface Map {
  state: 'INITIALIZING' | 'IDLE' | 'OPEN';
  pending: { readonly result: Promise<MapResult>; readonly finish: (result: MapResult) => void } | undefined;
}
const maps = new WeakMap<Slot, Map>();
const mapOf = (m: Slot): Map => maps.get(m) ?? maps.set(m, { state: 'INITIALIZING', pending: undefined }).get(m)!;

const tell = ({ host, machine }: Slot, data: 'open_by_request' | 'bonus_given' | 'bonus_finished') =>
  host.start(() => host.ask(Metrics.trackMachineFeature, { machineFeatureName: 'mapBonus', machineId: machine.id, data }));

function begin(map: Map): NonNullable<Map['pending']> {
  let finish!: (result: MapResult) => void;
  const result = new Promise<MapResult>((done) => (finish = done));
  return (map.pending = { result, finish });
}

/** While it is open, a second request gets the answer of the first. */
function openMapRequest(m: Slot): Promise<MapResult> {
  const map = mapOf(m);
  if (map.pending) {
    log.warn('Map is still open.');
    return map.pending.result;
  }
  if (!isServed(m.host, ProgressMap.open)) return Promise.resolve('CLOSED'); // its feature has not started yet
  const { result } = begin(map);
  tell(m, 'open_by_request');
  map.state = 'OPEN';
  m.host.publish(ProgressMap.open, { gameId: m.machine.id, map: mapKey });
  return result;
}

/** The machine rests until the game is over. */
function onBonusGiven(m: Slot): void {
  const map = mapOf(m);
  if (!map.pending) begin(map);
  tell(m, 'bonus_given');
  m.host.publish(MachinesBottomPanel.lock, owner);
  m.channels.add(channel, waitEvent(BonusGames.ended));
}

function finish(m: Slot, result: MapResult): void {
  const map = mapOf(m);
  map.pending?.finish(result);
  Object.assign(map, { pending: undefined, state: 'IDLE' } satisfies Map);
}

/** What the game has won may go on in the machine, such as a coin grab. */
function onBonusFinish(m: Slot): void {
  tell(m, 'bonus_finished');
  if (!mapOf(m).pending) return;
  finish(m, 'NOTHING');
  m.host.publish(SlotActivities.resumeFromIdle, '');
  m.host.publish(MachinesBottomPanel.unlock, owner);
}

/** Who has left a game on the way goes on with it as soon as the machine is open. */
async function resumeGame(m: Slot): Promise<void> {
  const { host, machine } = m;
  const asked = { map: keyIn(isQuestEdition(machine.id), mapKey), features: [...mapFeatures] };
  const state = await host.attempt(host.ask(ProgressMapServer.state, asked));
  if (!state?.miniGame || mapOf(m).state !== 'INITIALIZING') return;
  if (m.idle) host.publish(ProgressMap.open, { gameId: machine.id, map: mapKey });
  else openMapDue(m, { map: mapKey });
}

const follow = (m: Slot): void => {
  const { host, machine } = m;
  let hasPlayed = false;
  answer(SummitMap, { open: () => openMapRequest(m) })(host);
  host.on(BonusGames.started, ({ type }) => {
    if (!bonusTypes.includes(type)) return;
    hasPlayed = true;
    onBonusGiven(m);
  });
  // The service has paid by the time the map has gone.
  host.on(ProgressMap.closed, (gameId) => {
    if (gameId !== machine.id) return;
    if (hasPlayed) onBonusFinish(m);
    else finish(m, 'CLOSED');
    hasPlayed = false;
  });
  host.start(() => resumeGame(m));
};

/** A hike past signposts. The player may look at it whenever the machine rests. */
export const mapBonus = feature({
  play: { init: (_, m) => () => follow(m) },
  brings: {
    buttons: { [mapButton]: (m) => void openMapRequest(m) },
    infoButtons: { i_button: 'summitMap' },
    tooltips: { summitMap: [playSound('map_i_btn'), tooltip(infoTip)] },
    sounds: { map_i_btn: '493/halloo' },
  },
});
