import { stories } from '../../../stand-in/story.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum, oldAlbum } from '../glim-cards/seasons.stand-in.ts';
import { StarWheel } from './api.ts';
import { CraftingGameServer } from './crafting/server.ts';

const crafting = { opens: (host) => host.ask(StarWheel.craft, { collectionId: 1, albumIds: [oldAlbum] }) } satisfies Parameters<
  typeof stories
>[0];
const newer = {
  opens: (host) => host.ask(StarWheel.craft, { collectionId: 2, albumIds: [currentAlbum()] }),
} satisfies Parameters<typeof stories>[0];
const wheel = { opens: (host) => host.ask(StarWheel.open, { openType: 1, source: 'STORY' }) } satisfies Parameters<typeof stories>[0];

export default stories(
  {
    isAlone: true,
    /** No set is full and the shiny one closed, so that nothing is celebrated meanwhile. */
    given(player) {
      const cards = [oldAlbum, currentAlbum()].flatMap(cardsIn).filter(({ id, type }) => id % 100 !== 1 && type !== 'SHINY');
      for (let i = 0; i < 4; i++) giveCards(player, cards.slice(i * 3), { triggerType: 'STORY' });
    },
  },
  {
    'three wheels for old cards': { ...crafting, sees: 'winCoinsTxt' },
    'old cards': { ...crafting, taps: ['starsBtnOne', 'PlusBtn'], sees: 'starsTxt' },
    'the wheel of old cards': {
      async opens(host) {
        const cards = cardsIn(oldAlbum)
          .filter(({ type }) => type === 'ACE')
          .slice(-2);
        await host.ask(CraftingGameServer.play, {
          collectionId: 1,
          wheelId: 0,
          cards: cards.map(({ id }) => ({ albumId: oldAlbum, id, count: 3 })),
        });
        await crafting.opens(host);
      },
      sees: 'collectBtn',
      mustBePlayed: true,
    },
    'three wheels under the stars': { ...newer, sees: 'winCoinsTxt' },
    'cards under the stars': { ...newer, taps: ['starsBtnTwo', 'PlusBtn'], sees: 'starsTxt' },
    'an invitation': { ...wheel, sees: 'startBtn' },
    'cards for stars': { ...wheel, taps: ['startBtn'], sees: 'continueBtn' },
    'chosen for them': { ...wheel, taps: ['startBtn', 'chooseForMeBtn'], sees: 'amountTooltipTxt' },
    'the wheels': { ...wheel, taps: ['startBtn', 'chooseForMeBtn', 'continueBtn'], sees: 'spinBtn' },
    'a prize': { ...wheel, taps: ['startBtn', 'chooseForMeBtn', 'continueBtn', 'spinBtn'], sees: 'collectBtn', mustBePlayed: true },
  },
);
