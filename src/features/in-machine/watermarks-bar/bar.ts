import { Pictures } from '../../../framework/views/pictures.ts';
import { afterReels, Machine, openMachine } from '../../../machine/api.ts';
import { symbolMarks, watermarkOf } from '../../../machine/icon-watermarks/api.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { at, clock } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { mapped, Observable, stateSwitch } from '../../../runtime/observable.ts';
import { num } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { isBetEligible, settingsFrom, type WatermarksBarModel } from './model.ts';
import { type WatermarksBar, WatermarksServer, WatermarksState, WatermarksUpdate } from './server.ts';

const log = logger('WatermarksBar', Category.FEATURE);

const bar = live(
  { ask: async (host: Host) => (await host.ask(WatermarksServer.state)).bar },
  {
    freshUntil: (now) => now?.endsAt ?? Infinity,
    follow(now, session) {
      session.on(WatermarksState, (state) => now.set(state.bar));
      session.on(WatermarksUpdate, ({ points }) => now.isKnown && now.value && now.set({ ...now.value, points }));
    },
  },
);
const shownBar = afterReels<WatermarksBar | undefined>(bar, undefined);

/** In the open machine, while a round is on. */
export const barModel = perSession(() => new Observable<WatermarksBarModel | undefined>(undefined));

/** Keeps the model true to points, bets and time, and the mark on the symbols while it counts. */
export async function followBar(host: Host): Promise<void> {
  const model = host.get(barModel);
  host.own(() => void (model.value = undefined));
  const [machine, settings] = await Promise.all([
    openMachine(host),
    host.ask(gameSettings('watermarksBar', { alertStateThresholdTime: num })),
    host.ask(bar),
  ]);
  const alertMs = settingsFrom(settings).alertStateThresholdTimeMinutes * 60_000;
  log.info('Your feature [WatermarksBar] is started successfully!');
  let { totalBet: currentBet, totalBets: machineBets } = machine;
  const isEligible = (now: WatermarksBar) => isBetEligible(currentBet, machineBets, now.watermark.minBet);

  host.on(Machine.betChanged, ({ totalBet, totalBets }) => {
    if (totalBet === currentBet) return;
    [currentBet, machineBets] = [totalBet, totalBets];
    if (model.value) model.value = { ...model.value, isEligible: isEligible(model.value.bar), raiseTooltipShown: false };
  });
  /** A new level may have brought higher bets, with the bet still the same. */
  async function readBets(): Promise<void> {
    machineBets = (await host.ask(Machine.current))?.totalBets ?? machineBets;
    const { value: now } = model;
    if (now && now.isEligible !== isEligible(now.bar)) model.value = { ...now, isEligible: isEligible(now.bar) };
  }
  host.on(Machine.spinEnded, readBets);
  host.get(shownBar).watch(host, (now) => {
    host.start(readBets);
    const isRunning = now !== undefined && now.endsAt > clock.now() && now.milestones.length > 0;
    const hasNewPoints = now?.points !== model.value?.bar.points;
    model.value = isRunning
      ? {
          bar: now,
          isEligible: isEligible(now),
          raiseTooltipShown: !hasNewPoints && model.value!.raiseTooltipShown,
          isTimeEnding: now.endsAt - alertMs <= clock.now(),
        }
      : undefined;
  });
  stateSwitch(
    host,
    mapped(model, (now) => now?.bar.endsAt),
    async (me, endsAt) => {
      if (endsAt === undefined) return;
      await me.next(at(endsAt - alertMs));
      if (model.value) model.value = { ...model.value, isTimeEnding: true };
      await me.next(at(endsAt));
      model.value = undefined;
    },
  );
  stateSwitch(
    host,
    mapped(model, (now) => (now?.isEligible ? now.bar.watermark.iconId : undefined)),
    (me, marked) => marked !== undefined && markSymbols(me, marked, model.value!.bar),
  );
}

async function markSymbols(host: Host, marked: number, now: WatermarksBar): Promise<void> {
  const icon = await watermarkIcon(host, now);
  const picture = await host.wait(host.get(Pictures).get(icon, host)); // at hand when a symbol comes in
  if (!picture) return;
  const bearer = { type: 'ByIconId', iconIds: [marked], excludedIconIds: [], location: 'BottomRight', width: 54, height: 54 };
  symbolMarks(host, 'WatermarksBar')(watermarkOf(bearer, picture));
}

/** The icon of the season, or the game's own. */
export async function watermarkIcon(host: Host, { watermark }: WatermarksBar): Promise<string> {
  const asset = watermark.assetsId ? await host.ask(dynamicAsset(watermark.assetsId)) : undefined;
  const icon = asset?.media('watermark_icon');
  if (!icon) log.warn('Can not initialize watermark icon');
  return icon ?? 'WatermarksBar/mark';
}
