import { GenericPopup, type Message } from '../../../framework/popups/generic.ts';
import { type Popup, popups } from '../../../framework/popups/popup.ts';
import { Loyalty } from '../../../offers/loyalty/api.ts';
import { type BusRequest, isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { words } from '../../../runtime/words.ts';
import { showSuccessPopup } from '../../../store/payments/api.ts';
import { type Sku, skuOf } from '../../../store/rewards/api.ts';
import { PopupTests } from './api.ts';
import { pick } from './panel.ts';
import { PersonalOfferFacelift } from './personal-offer-facelift.ts';

/** Texts are keys. */
const say = async (host: Host, { title = '', lines = [], buttons, ...more }: Partial<Message>): Promise<void> => {
  const text = (key: string) => words(host, key);
  const [first, second] = buttons ?? ['popups_btnName_Ok'];
  await host.show(GenericPopup, {
    ...more,
    title: text(title),
    lines: lines.map(text),
    buttons: second ? [text(first), text(second)] : [text(first)],
  });
};
const celebrate = async (host: Host, ...rewards: readonly Sku[]): Promise<void> => {
  await showSuccessPopup(host, { rewards });
  await showSuccessPopup(host, { rewards }, false);
};
const coins = { amount: 10, updateBalance() {} };
const booster = skuOf(SkuId.MEGA_BONANZA, { durationSec: 1_000_000, multiplier: 2 });

interface PopupTest {
  /** The features that must be on. */
  readonly needs?: readonly BusRequest<any, any>[];
  readonly run: (host: Host) => Promise<unknown>;
}
const ofFeature = (test: BusRequest<void, void>): PopupTest => ({ needs: [test], run: (host) => host.ask(test) });

/** Each shows its popups one after the other. */
const tests: Readonly<Record<string, PopupTest>> = {
  testMegaBonus: ofFeature(PopupTests.testMegaBonus),
  testGenericInfoPopup: {
    async run(host) {
      await say(host, {});
      await say(host, { title: 'popups_title_TakeALookMan', lines: ['LOL'], buttons: ['popups_btnName_Okay'] });
    },
  },
  testMaintenanceWithTitlePopup: {
    async run(host) {
      await say(host, { title: 'popups_title_BackSoon', lines: ['popups_message_WeAreWorking'] });
      await say(host, { title: 'popups_title_BackSoon' });
    },
  },
  testGlimmerbayUpdateAvailablePopup: ofFeature(PopupTests.testGlimmerbayUpdateAvailablePopup),
  testCoinsCollectedPopup: {
    needs: [Loyalty.showCoinsCollected],
    async run(host) {
      await host.ask(Loyalty.showCoinsCollected, { ...coins, multiplier: 1, areWaiting: true });
      await host.ask(Loyalty.showCoinsCollected, { ...coins, multiplier: 10 });
    },
  },
  testCollectLimitPopup: ofFeature(PopupTests.testCollectLimitPopup),
  testFriendsPickerPopup: ofFeature(PopupTests.testFriendsPickerPopup),
  testStandalonePopup: {
    async run(host) {
      await say(host, { title: 'developer_standalone', lines: ['developer_standalone_line'] });
      await say(host, { title: 'developer_standalone', lines: ['developer_standalone_line', 'developer_standalone_bonus'] });
    },
  },
  testMegaBonanzaBoosterPopup: {
    async run(host) {
      await celebrate(host, booster);
      await say(host, { title: 'developer_bonanza', lines: ['developer_bonanza_line'], picture: `Rewards/${SkuId.MEGA_BONANZA}` });
    },
  },
  testDrinksOnUsPopup: {
    async run(host) {
      await celebrate(host, skuOf(SkuId.COINS, 1000), skuOf(SkuId.COCKTAIL_BONUS));
      await say(host, {
        lines: ['popup_DrinksOnUs_LooksLikeWeHad'],
        buttons: ['popup_DrinksOnUs_button_ClaimNow'],
        close: false,
      });
    },
  },
  testPersonalOfferFacelift: {
    async run(host) {
      const offer = { item: SkuId.COINS, wasAmount: 0, offerType: '' };
      await host.show(PersonalOfferFacelift, offer);
      await host.show(PersonalOfferFacelift, { ...offer, offerType: 'LIMITED_STOCK' });
      await host.show(PersonalOfferFacelift, { ...offer, wasAmount: 2_000_000 });
    },
  },
};

const nameOf = ({ path }: Popup<any, unknown>) => (typeof path === 'string' ? path.replace(/^.*\/(scene)?|@?\.object$/g, '') : '');

/** The tests, then every popup that is loaded and can be shown without its game around it. */
export async function testPopup(host: Host): Promise<void> {
  const all = new Map<string, PopupTest>(
    Object.entries(tests).filter(([, { needs = [] }]) => needs.every((request) => isServed(host, request))),
  );
  for (const popup of popups)
    if (popup.example !== undefined && nameOf(popup)) all.set(nameOf(popup), { run: (me) => me.show(popup, popup.example) });
  const items = [...all.keys()].map((name) => ({ id: name, name }));
  const chosen = await pick(host, 'Popups', items);
  await all.get(chosen?.id ?? '')?.run(host);
}
