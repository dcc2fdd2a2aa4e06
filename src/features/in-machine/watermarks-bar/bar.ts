import { Pictures } from '../../../framework/views/pictures.ts';
import { afterReels, Machines, openMachine } from '../../../machine/api.ts';
import { symbolMarks, watermarkOf } from '../../../machine/icon-watermarks/api.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { at, clock } from '../../../runtime/clock.ts';
import { minutes } from '../../../runtime/durations.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { restarting } from '../../../runtime/insist.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { mapped, Observable, stateSwitch } from '../../../runtime/observable.ts';
import { maybe, num } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { playerGrew } from '../../../runtime/wallet.ts';
import { type DashPointsState, isNotValid } from '../../../store/dash-points/api.ts';
import { isBetEligible, settingsFrom, type WatermarksBarModel } from './model.ts';
import { type Watermark, watermarksPass, WatermarksServer } from './server.ts';

const log = logger('WatermarksBar', Category.FEATURE);

const shownPass = afterReels<DashPointsState | undefined>(watermarksPass, undefined);

/** In the open machine, while a round is on. */
export const barModel = perSession(() => new Observable<WatermarksBarModel | undefined>(undefined));

/** Keeps the model true to points, bets and time, and the mark on the symbols while it counts. */
export async function followBar(host: Host): Promise<void> {
  const model = host.get(barModel);
  host.own(() => void (model.value = undefined));
  const [machine, settings, first] = await Promise.all([
    openMachine(host),
    host.ask(gameSettings('watermarksBar', { watermarksBar: maybe({ alertStateThresholdTime: num }) })),
    host.ask(WatermarksServer.configuration),
    host.ask(watermarksPass),
  ]);
  const alertMs = minutes(settingsFrom(settings?.watermarksBar).alertStateThresholdTimeMinutes);
  log.info('Your feature [WatermarksBar] is started successfully!');
  if (!first) return;
  let watermark = first;
  let { totalBet: currentBet, totalBets: machineBets } = machine;
  const isEligible = () => isBetEligible(currentBet, machineBets, watermark.minBet);

  host.on(Machines.betChanged, ({ totalBet, totalBets }) => {
    if (totalBet === currentBet) return;
    [currentBet, machineBets] = [totalBet, totalBets];
    if (model.value) model.value = { ...model.value, isEligible: isEligible(), raiseTooltipShown: false };
  });
  /** A new level may have brought higher bets, with the bet still the same. */
  async function readBets(): Promise<void> {
    machineBets = (await host.ask(Machines.current))?.totalBets ?? machineBets;
    const { value: now } = model;
    if (now && now.isEligible !== isEligible()) model.value = { ...now, isEligible: isEligible() };
  }
  host.on(Machines.spinEnded, readBets);
  /** The mark counts from a higher bet on. */
  const readWatermark = restarting(host, async (me) => {
    watermark = (await me.ask(WatermarksServer.configuration)) ?? watermark;
    if (model.value) model.value = { ...model.value, watermark, isEligible: isEligible() };
  });
  host.on(host.get(playerGrew), () => readWatermark());
  host.get(shownPass).watch(host, (pass) => {
    host.start(readBets);
    const isRunning = pass !== undefined && pass.endsAt > clock.now();
    if (isRunning && isNotValid(pass)) return;
    const hasNewPoints = pass?.currentPoints !== model.value?.pass.currentPoints;
    model.value = isRunning
      ? {
          pass,
          watermark,
          isEligible: isEligible(),
          raiseTooltipShown: !hasNewPoints && model.value!.raiseTooltipShown,
          isTimeEnding: pass.endsAt - alertMs <= clock.now(),
        }
      : undefined;
  });
  stateSwitch(
    host,
    mapped(model, (now) => now?.pass.endsAt),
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
    mapped(model, (now) => (now?.isEligible ? watermark.iconId : undefined)),
    (me, marked) => marked !== undefined && markSymbols(me, watermark),
  );
}

async function markSymbols(host: Host, watermark: Watermark): Promise<void> {
  const icon = await watermarkIcon(host, watermark);
  const picture = await host.wait(host.get(Pictures).get(icon, host)); // at hand when a symbol comes in
  if (!picture) return;
  const bearer = { type: 'ByIconId', iconIds: [watermark.iconId], excludedIconIds: [], location: 'BottomRight', width: 54, height: 54 };
  symbolMarks(host, 'WatermarksBar')(watermarkOf(bearer, picture));
}

/** The icon of the season, or the game's own. */
export async function watermarkIcon(host: Host, { assetsId }: Watermark): Promise<string> {
  const asset = assetsId ? await host.ask(dynamicAsset(assetsId)) : undefined;
  const icon = asset?.media('watermark_icon');
  if (!icon) log.warn('Can not initialize watermark icon');
  return icon ?? 'WatermarksBar/mark';
}
