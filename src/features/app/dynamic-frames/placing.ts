import { games } from '../../../lobby/api.ts';
import { type Poster, posterGroups } from '../../../lobby/banners/api.ts';
import { hallItems } from '../../../lobby/hall/api.ts';
import { isServed } from '../../../runtime/bus.ts';
import { at, clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { logEvent } from '../../../runtime/server.ts';
import { latest } from '../../../runtime/turns.ts';
import { Party } from '../../events/party/api.ts';
import { DynamicFrames, dynamicJackpotInfo } from './api.ts';
import { type FrameModel, showFrame } from './frame.ts';
import { type Frame, frames, inAppIdsOf, machinesOf } from './server.ts';

const log = logger('DynamicFrameLobbyController', Category.FEATURE);

/** Keeps the server's frames in the hall. One that hasn't changed keeps its view. */
export async function placeFrames(host: Host): Promise<void> {
  const placed = new Map<string, Host>();
  const update = latest(host, async (me) => {
    const listed = await withParty(me, me.get(frames).value.frames);
    if (listed.length === 0) log.debug('List models are not available');
    const wanted = new Map(listed.flatMap((frame) => modelOf(me, frame) ?? []).map((model) => [keyOf(model), model]));
    for (const [key, life] of placed) if (!wanted.has(key) && placed.delete(key)) life.end();
    for (const [key, model] of wanted) if (!placed.has(key)) placed.set(key, place(host.child(), model));
  });
  await Promise.all([host.ask(frames), host.wait(host.get(games).ready())]);
  host.on(host.get(frames).changed, () => update());
  host.on(host.get(posterGroups).changed, () => host.get(frames).value.frames.some((frame) => inAppIdsOf(frame).length > 0) && update());
  await update();
}

const keyOf = ({ frame, inApps }: FrameModel) => JSON.stringify([frame, inApps.map(({ id }) => id)]);

/** The party's frames last as long as the party. */
async function withParty(host: Host, all: readonly Frame[]): Promise<readonly Frame[]> {
  const isOfParty = ({ viewType }: Frame) => viewType === 'MEGA_PODS';
  if (!all.some(isOfParty)) return all;
  const party = isServed(host, Party.info) ? await host.ask(Party.info) : undefined;
  if (!party) log.error("Can't update mwp info in dynamic frame list model");
  if (!party?.isValid || party.expiration <= clock.now()) return all.filter((frame) => !isOfParty(frame));
  return all.map((frame) => (isOfParty(frame) ? { ...frame, expirationTsMillis: party.expiration } : frame));
}

/** Nothing for a frame of pictures that misses some of them. */
function modelOf(host: Host, frame: Frame): FrameModel | undefined {
  const known = new Map<string, Poster>(host.get(posterGroups).all.flatMap(({ posters }) => posters.map((poster) => [poster.id, poster])));
  const ids = inAppIdsOf(frame);
  const missing = ids.filter((id) => !known.has(id));
  if (missing.length > 0 && frame.backgroundType === 'IMAGE' && frame.viewType !== 'MEGA_PODS') {
    const fields = { frame_id: frame.id, missing_ids: missing.join(', '), inapps_count: String(ids.length) };
    return void logEvent(host, 'DYNAMIC_FRAME_MISSING_INAPPS', fields);
  }
  const model = { frame, inApps: ids.flatMap((id) => known.get(id) ?? []), machines: host.get(games).activeOf(machinesOf(frame)) };
  return model.inApps.length + model.machines.length > 0 ? model : undefined;
}

function place(host: Host, model: FrameModel): Host {
  const { id, priority, expirationTsMillis, clientInfo, viewType, typeInfo, assetId } = model.frame;
  const contentIds = machinesOf(model.frame);
  const jackpotConfigId = (viewType === 'SCROLLABLE_FRAME_JACKPOT' && contentIds.length > 0 && typeInfo?.jackpotConfigId) || undefined;
  host
    .get(hallItems)
    .put(host, { id: `frame ${id}`, kind: 'DynamicFrame', priority, show: (me, into) => showFrame(me, into, model, jackpotConfigId) });
  if (jackpotConfigId) {
    const [info, record] = [host.get(dynamicJackpotInfo), { jackpotConfigId, contentIds, assetId }];
    info.value = [...info.value, record];
    host.own(() => void (info.value = info.value.filter((other) => other !== record)));
  }
  if (expirationTsMillis !== undefined)
    host.on(at(expirationTsMillis), () => (clientInfo.displayExpiration ? host.publish(DynamicFrames.expired, { id }) : host.end()));
  return host;
}
