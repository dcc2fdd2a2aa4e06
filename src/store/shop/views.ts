import { timerParts } from '../../framework/views/kit-views.ts';
import { button, closes, counted, holder, label, list, picture, states, type View } from '../../framework/views/view.ts';

export const stickyStates = {
  STANDARD: 'showRegularSticky',
  LARGE: 'showLargeSticky',
  SMALL: 'showSmallSticky',
  BOOSTER: 'showBoosterSticky',
} as const;

export const mainPageParts = {
  ...timerParts,
  close: counted(closes('closeBtn', 'CLOSE')),
  background: picture('skinBackground'),
  loading: holder('loading'),
  coinIcon: holder('storeCoin'),
  coins: label('storeCoinsTxt'),
  secondCurrency: holder('secondCurrencyHolder'),
  COINS: button('COINS'),
  GEMS: button('GEMS'),
  OFFERS: button('OFFERS'),
  GLIM_BUCKS: button('GLIM_BUCKS'),
  saleRoom: holder('saleRoom'),
  sale: holder('sale'),
  saleTitle: label('saleTxt'),
  options: states('optionsContainer', ...Object.values(stickyStates)),
  sticky: holder('optionsContainerSticky'),
  scroll: list('storeScroll'),
  noContent: holder('noContentHolder'),
  benefits: counted(button('btnBenefits_popup')),
  club: holder('clubIndication'),
  coupons: holder('couponsHolder'),
  info: counted(button('btnInfo')),
  troubleshoot: button('btnTroubleshoot'),
  stampCards: holder('stampCardsHolder'),
  lootBox: holder('lootBoxHolder'),
  badge: states('badgeHolder', 'Default', 'show'),
  badgeImage: picture('benefitBadgeHolder', 'fit'),
  badgeText: label('benefitBadgeTxt'),
};
export type MainPage = View<typeof mainPageParts>;
