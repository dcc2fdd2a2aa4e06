import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { anything, byKey, int, list, maybe, num, or, text } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { currencies } from '../../../runtime/server/kinds.ts';

const tooltipDefaults = { enoughTokensValue: 4000, maxMissingItemsToCompleteSet: 2 };
const Tooltips = {
  /** Coins that are worth a visit to the store. */
  enoughTokensValue: or(num, tooltipDefaults.enoughTokensValue),
  /** A set that lacks so many cards is nearly full. */
  maxMissingItemsToCompleteSet: or(num, tooltipDefaults.maxMissingItemsToCompleteSet),
};

const usualBook: Record<string, unknown>[] = [
  {
    Name: 'PetBookPopupFactory',
    PetBookResourceTag: 'pet_book',
    PetBookResourcePath: 'PetBook/sceneBook@.object',
    PetBookInfoResourcePath: 'pet_book_info_pages',
  },
  { Name: 'SecondCurrency', SecondCurrencyKey: currencies.HERO_COINS, SecondCurrencyFormat: '{0}' },
  { Name: 'AverageTotalBetFromModule', AverageBetKey: 'AVERAGE_HEROES_BET', AverageBetMachineId: 0, LinesCount: 1 },
];

const invitationDefaults = { amountOfSpinsToFirstActivation: 8, antebetCooldownSpins: 60, antebetMaxShowCount: 3 };
const Settings = {
  amountOfSpinsToFirstActivation: or(num, invitationDefaults.amountOfSpinsToFirstActivation),
  antebetCooldownSpins: or(num, invitationDefaults.antebetCooldownSpins),
  antebetMaxShowCount: or(num, invitationDefaults.antebetMaxShowCount),
  glimheroes: or(Tooltips, tooltipDefaults),
  /** Where the season is played: a way there from the lobby. */
  machineLaunch: maybe({ machineId: int, launchSource: int, launchSourceAdditionalId: text }),
  /** What the book of the heroes is made of: see `../pet-book`. */
  bookComponents: or(list(byKey(anything)), usualBook),
};

/** Read once in a session; the defaults where the operators have set nothing or cannot be asked. */
export const heroesSettings = live({
  ask: async (host: Host) =>
    (await host.ask(gameSettings('GLIM_HEROES', Settings))) ?? {
      ...invitationDefaults,
      glimheroes: tooltipDefaults,
      machineLaunch: undefined,
      bookComponents: usualBook,
    },
});
