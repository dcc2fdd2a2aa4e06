import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { flag, num, type Of, or, reader, text } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';

const minute = 60_000;
const featureDefaults = {
  completeAllEnabled: false,
  amountOfSpinsToFirstActivation: 4,
  /** By which the machines know the bet that is raised for the house. */
  dynamicAntebetFeatureId: 'scapes',
};
const Feature = {
  completeAllEnabled: or(flag, featureDefaults.completeAllEnabled),
  amountOfSpinsToFirstActivation: or(num, featureDefaults.amountOfSpinsToFirstActivation),
  dynamicAntebetFeatureId: or(text, featureDefaults.dynamicAntebetFeatureId),
};

/** Which of the game's ways are open. */
export const loadScapesFeatureConfig = live({
  ask: async (host: Host) => (await host.ask(gameSettings('SCAPES', { scapes: or(Feature, featureDefaults) })))?.scapes ?? featureDefaults,
});

export const antebetIdOf = async (host: Host): Promise<string> => (await host.ask(loadScapesFeatureConfig)).dynamicAntebetFeatureId;

const Tuning = {
  tooltipShowDurationMs: or(num, 5000),
  /** Between two hints. */
  tooltipShowCooldownMs: or(num, 6000),
  /** After so many spins without the raised bet, the player reads what it would bring. */
  featureActivationOfferSpinLimit1: or(num, 20),
  featureActivationOfferSpinLimit2: or(num, 150),
  enoughTokensCooldownMs: or(num, 5 * minute),
  enoughTokensDelayBeforeShowMs: or(num, 2000),
  itemUpgradeOfferCooldownMs: or(num, 5 * minute),
  /** Who has passed on so many upgrades is offered only each of so many. */
  itemUpgradeOfferFrequency: or(num, 3),
  lastItemReminderCooldownMs: or(num, 60 * minute),
  seasonFinishReminderCooldownMs: or(num, 180 * minute),
  seasonFinishReminderDaysBeforeFinish: or(num, 1),
};
export type ScapesSettings = Of<typeof Tuning>;
export const usualSettings: ScapesSettings = reader(Tuning)({});
/** How often the game speaks up, where the operators have set nothing else. */
export const scapesSettings = live({
  ask: async (host: Host) => (await host.ask(gameSettings('SCAPES_TOOLTIPS', Tuning))) ?? usualSettings,
});
