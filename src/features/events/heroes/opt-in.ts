import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { closes, counted, fetchAssets } from '../../../framework/views/view.ts';
import { isQuestEdition, Machines } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { num } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { getDormantState } from '../../in-machine/antebet/api.ts';
import { GlimHeroes, isFeatureTurnedOn } from './api.ts';
import { logIntroPopupAccepted, logIntroPopupDeclined, logWidgetSwitcherTurnOff, logWidgetSwitcherTurnOn } from './log.ts';
import { glimHeroes } from './season.ts';
import { heroesSettings } from './settings.ts';

const log = logger('GlimHeroesFeatureStateController', Category.FEATURE);

const OptIn = saved({ glimheroes_optInSpinsAmount: num, glimheroes_optInShowCount: num });

const tag = 'glim_heroes_intro';
/** Invites the player to raise their bet for the heroes. */
export const IntroPopup = popup(
  'GlimHeroes/Intro/sceneIntroPopup@.object',
  { accept: counted(closes('acceptBtn', 'ACCEPT')), decline: closes('declineBtn', 'DECLINE'), close: closes('closeBtn', 'DECLINE') },
  undefined,
  { assets: tag },
);

const isSilent = (host: Host) => getDormantState(host).sessionType === 'SilentSession';

/** Whether the machine that has just opened is one in which the player could be invited. */
interface IntroPopupInfo {
  readonly machineId: number;
  readonly isRegular: boolean;
}

/** Switches the heroes' raised bet as the player wants it: by the switch beside the reels, or by an invitation. */
export function featureState(host: Host): void {
  const [service, isOn, counts] = [host.get(glimHeroes), host.get(isFeatureTurnedOn), host.get(OptIn)];
  if (counts.glimheroes_optInShowCount === 0) counts.glimheroes_optInSpinsAmount = 0;
  let info: IntroPopupInfo | undefined;

  const notifyFeatureStateUpdated = () => host.publish(GlimHeroes.featureStateUpdated, { isFeatureActive: isOn.value });

  const isNeedToShowIntroPopup = () =>
    !isSilent(host) && info !== undefined && service.isGlimHeroesMachine(info.machineId) && !isOn.value && info.isRegular;

  async function handleIntroPopupResult(result: string | undefined): Promise<void> {
    if (result === 'ACCEPT') {
      await host.wait(service.switchAntebetFeature(true));
      notifyFeatureStateUpdated();
      logIntroPopupAccepted(host);
    } else {
      logIntroPopupDeclined(host);
      await host.wait(service.switchAntebetFeature(false));
    }
  }
  const showIntroPopup = async (me: Host) => handleIntroPopupResult(await me.show(IntroPopup));

  async function onWidgetSwitcherClicked(): Promise<void> {
    if (isSilent(host) && !isOn.value) return showIntroPopup(host);
    await host.wait(service.switchAntebetFeature(!isOn.value));
    (isOn.value ? logWidgetSwitcherTurnOn : logWidgetSwitcherTurnOff)(host);
    notifyFeatureStateUpdated();
  }

  /** Between two spins, after some without the heroes, and not more often than the operators like. */
  async function inviteIfDue(): Promise<void> {
    if (!isNeedToShowIntroPopup()) return;
    counts.glimheroes_optInSpinsAmount++;
    const { amountOfSpinsToFirstActivation, antebetCooldownSpins, antebetMaxShowCount } = await host.ask(heroesSettings);
    const shown = counts.glimheroes_optInShowCount;
    const needed = shown === 0 ? amountOfSpinsToFirstActivation : antebetCooldownSpins;
    if (shown >= antebetMaxShowCount || counts.glimheroes_optInSpinsAmount < needed) return;
    counts.glimheroes_optInSpinsAmount = 0;
    counts.glimheroes_optInShowCount++;
    await interrupt(
      host,
      { rank: 'news', in: ['GAME'], isIntroduction: shown === 0 },
      async (me) => isNeedToShowIntroPopup() && showIntroPopup(me),
    );
  }

  host.on(GlimHeroes.updateFeatureState, notifyFeatureStateUpdated);
  host.on(GlimHeroes.widgetSwitcherClicked, onWidgetSwitcherClicked);
  host.on(Machines.loadingStarts, ({ machine }) => void (info = { machineId: machine, isRegular: !isQuestEdition(machine) }));
  host.on(Machines.spinEnded, inviteIfDue);
}

/** At hand when the invitation is due. */
export async function preloadIntroPopupIfNeeded(host: Host): Promise<void> {
  if (host.get(isFeatureTurnedOn).value) return;
  try {
    if (!(await fetchAssets(host, tag))) throw new Error(`The package ${tag} has not come.`);
  } catch (error) {
    if (!host.ended) log.warn('GlimHeroesFeatureStateController::preloadIntroPopupIfNeeded error', error);
  }
}
