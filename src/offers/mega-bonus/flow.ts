/**
 * One run of the wheel, from the lobby's bonus button until its screen closes.
 *
 *   free wheel ──▶ offer of the golden spin ──bought──▶ golden wheel ──▶ reminders
 *                            └──given up─────────────────────────────────▶
 */

import { SocialNetwork } from '../../features/account/account/api.ts';
import { RegistrationReminders, RegistrationReminderTrigger } from '../../features/account/registration-reminders/api.ts';
import { troubles } from '../../framework/popups/generic-error.ts';
import { GenericPopup } from '../../framework/popups/generic.ts';
import { popup } from '../../framework/popups/popup.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { routeErrorPopup, showErrorPopup } from '../../framework/toolkit/popups.ts';
import { bindRegulationDisclaimer } from '../../framework/toolkit/regulation.ts';
import { fetchAssets } from '../../framework/views/view.ts';
import { IGameSession } from '../../net/session.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { logEvent, Unreachable } from '../../runtime/server.ts';
import { wallet } from '../../runtime/wallet.ts';
import { words } from '../../runtime/words.ts';
import { CoinsAnimation, type CoinsFlight } from '../../store/coins-animator/api.ts';
import { userBonuses } from '../../store/user-bonuses/api.ts';
import { megaBonusErrorEvent } from './analytics.ts';
import { MegaBonusEvents } from './api.ts';
import { showIntro } from './intro.ts';
import { DEFAULT_GOLDEN_SPIN_OPTION_ID, offerGoldenSpin, testAreYouSurePopup } from './purchase.ts';
import type { MegaBonusSpinResult } from './server.ts';
import { interruptedBy, type MegaBonusFlowResult, MegaBonusService, type MegaBonusType } from './service.ts';
import { screenParts, WheelScreen } from './wheel-screen.ts';

const log = logger('MegaBonus', Category.FEATURE | Category.EVENT);

const REGULAR_OPTION_ID = 0;
/** The server chooses the configuration: the player's own wheel, or the golden spin that it holds. */
const OWN_CONFIGURATION_ID = -1;

interface MegaBonusStartingData {
  readonly bonusType: MegaBonusType;
  /** An earlier run has left it unfinished. */
  readonly isRestore: boolean;
}

/** What all parts of one run share. */
interface Run {
  readonly host: Host;
  readonly screen: WheelScreen;
  readonly service: MegaBonusService;
}

const flightMs = 10_000; // a flight that is never told of must not hold the player

/** The player has seen how much it is; the coins fly from there. */
async function showCollectCoinsAnimation(host: Host, flight: CoinsFlight, release: () => void): Promise<void> {
  const landed = new Promise<void>((done) => host.on(CoinsAnimation.finished, ({ token }) => token === flight.token && done()));
  host.publish(CoinsAnimation.start, flight);
  release(); // by now the flight holds the balance back itself
  await Promise.race([host.wait(landed), host.delay(flightMs)]);
}

async function collect({ host, screen }: Run, bonusType: MegaBonusType, result: MegaBonusSpinResult): Promise<MegaBonusFlowResult> {
  const bonuses = host.get(userBonuses);
  await host.next(screen.view.collect.tapped);
  screen.view.collect.enabled = false;
  const release = host.own(host.get(wallet).hold());
  try {
    log.info('Collect MegaBonus clicked');
    const paid = await host.wait(bonuses.collect(result.bonusId)).catch((error: unknown) => interruptedBy(host, error));
    if (typeof paid === 'string') {
      megaBonusErrorEvent(host, bonusType, 'Response from CollectMegaBonus api is (null) or broken');
      return paid;
    }
    const coins = paid.coins || result.totalWinAmount;
    await showCollectCoinsAnimation(host, { from: screen.coinsAnimationContainer, coins, token: result.bonusId }, release);
    log.info(`MegaBonus collected successfully with balance ${host.get(wallet).shown}`);
    return 'COMPLETED';
  } finally {
    release();
  }
}

/** Spins the wheel that is on the screen, and pays. */
async function playWheel(run: Run, bonusType: MegaBonusType, isRestore: boolean): Promise<MegaBonusFlowResult> {
  const { screen, service } = run;
  await screen.waitForSpin();
  let result: MegaBonusSpinResult | undefined;
  try {
    result = await screen.turnDuring(service.processBonusUnSafe(bonusType, isRestore));
  } catch (error) {
    const interrupted = interruptedBy(run.host, error);
    await screen.stopAnywhere();
    return interrupted;
  }
  if (!result) {
    await screen.stopAnywhere();
    return 'INTERRUPTED_WITH_ERROR';
  }
  await screen.stopAtSector(result.wedgeId - 1);
  await screen.showResult(result, bonusType);
  const paid = await collect(run, bonusType, result);
  if (paid !== 'COMPLETED') return paid;

  const addBlackWedges = async () => {
    for (const id of result.newBlackWedges) await screen.addAndShowNewBlackWedge(id);
  };
  const refresh = run.host.get(userBonuses).refresh();
  // The coins are paid: what is read afterwards spoils nothing.
  await run.host.wait(Promise.all([addBlackWedges(), refresh.catch((error: unknown) => run.host.report(error))]));
  return 'COMPLETED';
}

/** Reads a wheel and lets it grow before the player's eyes. */
async function openWheel({ host, screen, service }: Run, bonusType: MegaBonusType, isRestore: boolean): Promise<MegaBonusFlowResult> {
  const optionId = bonusType === 'MEGA_BONUS' ? REGULAR_OPTION_ID : DEFAULT_GOLDEN_SPIN_OPTION_ID;
  const configurations = new Map([[optionId, { configurationId: OWN_CONFIGURATION_ID }]]);
  const refreshed = await covered(host, () => service.refreshMegaBonusModels(bonusType, isRestore, configurations));
  const model = service.getMegaBonusModel(bonusType, optionId);
  if (refreshed !== 'COMPLETED' || !model) {
    log.error(`${bonusType === 'MEGA_BONUS' ? 'Mega bonus' : 'Golden spin'} settings data is not valid`);
    return refreshed && refreshed !== 'COMPLETED' ? refreshed : 'INTERRUPTED_WITH_ERROR';
  }
  screen.setKind(bonusType, isRestore);
  const shown = await showIntro(host, screen, service, model);
  if (shown !== 'COMPLETED') log.error('Mega Bonus intro was interrupted with error');
  screen.addClubIndication(model);
  host.start(() => screen.showDynamicBackgrounds(bonusType));
  return shown;
}

async function playRegularWheel(run: Run, isRestore: boolean): Promise<MegaBonusFlowResult> {
  const opened = await openWheel(run, 'MEGA_BONUS', isRestore);
  const result = opened === 'COMPLETED' ? await playWheel(run, 'MEGA_BONUS', isRestore) : opened;
  if (result === 'COMPLETED') log.info('MegaBonus regular flow completed');
  return result;
}

async function playGoldenWheel(run: Run, optionId: number, isRestore: boolean): Promise<MegaBonusFlowResult> {
  // The wheel of a spin that has been bought just now is on the screen already.
  const opened = optionId === DEFAULT_GOLDEN_SPIN_OPTION_ID ? await openWheel(run, 'GOLDEN_SPIN', true) : 'COMPLETED';
  const result = opened === 'COMPLETED' ? await playWheel(run, 'GOLDEN_SPIN', isRestore) : opened;
  if (result === 'COMPLETED') log.info('Golden spin flow completed successfully');
  return result;
}

async function playChain(run: Run, { bonusType, isRestore }: MegaBonusStartingData): Promise<MegaBonusFlowResult> {
  if (bonusType === 'GOLDEN_SPIN') return playGoldenWheel(run, DEFAULT_GOLDEN_SPIN_OPTION_ID, isRestore);
  const regular = await playRegularWheel(run, isRestore);
  run.host.publish(MegaBonusEvents.regularFlowEnded, regular === 'COMPLETED');
  if (regular !== 'COMPLETED') return regular;
  const { flowResult, purchasedOptionId } = await offerGoldenSpin(run.host, run.screen, run.service);
  return flowResult === 'COMPLETED' ? playGoldenWheel(run, purchasedOptionId, false) : flowResult;
}

const MegaBonusScreen = popup(
  'MegaBonus/scene@.object',
  screenParts,
  async (view, start: MegaBonusStartingData, host) => {
    bindRegulationDisclaimer(host, view.disclaimer);
    const screen = await WheelScreen.make(host, view);
    const result = await playChain({ host, screen, service: new MegaBonusService(host) }, start);
    if (result === 'OUTDATED') await showErrorPopup(host, troubles.refused);
    if (result === 'INTERRUPTED_WITH_ERROR') await routeErrorPopup(host);
    if (result === 'INTERRUPTED_WITH_BAD_CONNECTION') await routeErrorPopup(host, new Unreachable());
    return result;
  },
  { showing: 'empty', back: false },
);

function askForFriends(host: Host): Promise<unknown> {
  const [title, line, yes, no] = ['mega_friends_title', 'mega_friends_line', 'mega_friends_yes', 'mega_friends_no'].map((key) =>
    words(host, key),
  );
  return host.show(GenericPopup, { title: title!, lines: [line!], buttons: [yes!, no!], picture: 'ui/gift' });
}

async function showPermissionsReminderPopup(host: Host): Promise<void> {
  const tell = (action: string) => logEvent(host, 'PRELOGIN_FB_DIALOG', { dialog_type: 'MEGA_BONUS_REMINDER', action });
  tell('IMPRESSION_SUCCCES'); // the analysts' reports count on this spelling
  if ((await askForFriends(host)) !== 'FIRST_BUTTON') return tell('ACTION_CANCEL');
  tell('ACTION_COMPLETED');
  await host.ask(SocialNetwork.acquireFriendsPermission);
}

async function showPopupDependsOnLoginType(host: Host): Promise<void> {
  await host.ask(RegistrationReminders.show, { trigger: RegistrationReminderTrigger.MEGA_BONUS });
  if (!host.get(IGameSession).loginMode.requiresPermissions) return;
  if (!(await host.ask(SocialNetwork.hasFriendsPermission))) await showPermissionsReminderPopup(host);
}

/** Its popups, without the wheel and all that it pays. */
export async function testMegaBonus(host: Host): Promise<void> {
  if (await covered(host, (me) => fetchAssets(me, 'MegaBonus'))) await testAreYouSurePopup(host);
  await askForFriends(host);
}

/** Answers when all of it is over, however it has ended: what is not paid waits for the next visit. */
export async function playMegaBonus(host: Host, start: MegaBonusStartingData): Promise<true> {
  const hasAssets = await covered(host, (me) => fetchAssets(me, 'MegaBonus'));
  if (!hasAssets) {
    megaBonusErrorEvent(host, 'MEGA_BONUS', 'Failed to create MegaBonus screen');
    log.error("Mega Bonus assets weren't loaded.");
    if (start.bonusType === 'MEGA_BONUS') host.publish(MegaBonusEvents.regularFlowEnded, false);
    return true;
  }
  const result = await host.show(MegaBonusScreen, start);
  if (result === 'COMPLETED' || result === 'CANCELED') await showPopupDependsOnLoginType(host);
  return true;
}
