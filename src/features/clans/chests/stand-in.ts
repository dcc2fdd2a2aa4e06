import { operators, picture, text } from '../../../stand-in/operators.ts';

const chest = (name: string) => [
  text('chest_name', `clan_chests_name_${name}`),
  picture('chest_eligible', `Clans/Chests/${name}`),
  picture('chest_not_eligible', `Clans/Chests/${name}-locked`),
];

operators({
  on: ['clanChestReachedPopUp', 'clanChestRedeemNow', 'clanChestRedeemNowBadgeNew'],
  off: ['clanChestsHideOfferTimer'],
  settings: { CLAN_CHESTS: { clanschests: { maxRemainingCycleTimeToHideTimerSec: 60 } } },
  assets: {
    clan_chests: [picture('upper_clan_lobby_tooltip', 'Clans/Chests/together')],
    clan_chest_wood: chest('wood'),
    clan_chest_silver: chest('silver'),
    clan_chest_gold: chest('gold'),
    clan_chest_pearl: chest('pearl'),
  },
});
