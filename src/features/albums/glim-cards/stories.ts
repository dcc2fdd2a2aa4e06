import { stories } from '../../../stand-in/story.ts';
import { GlimCards } from './contract.ts';
import { albumsOf, cardsIn, currentAlbum, giveCards, givePackage, oldAlbum, sendCards } from './stand-in.ts';

const openPacks = { opens: (host) => host.ask(GlimCards.openPacks, { triggerSource: 'STORY' }) } satisfies Parameters<typeof stories>[0];

export default stories(
  { given: (player) => void Object.assign(albumsOf(player), { packages: [], freePackageAt: Infinity }) },
  {
    'packs on the shelf': {
      ...openPacks,
      given: (player) => (['BRONZE', 'SILVER', 'GOLD', 'SHINY'] as const).forEach((kind) => givePackage(player, kind, 'STORY')),
      sees: 'openBtn',
    },
    'a gold pack': { ...openPacks, given: (player) => givePackage(player, 'GOLD', 'STORY'), taps: ['packBtn'], sees: 'okBtn' },
    'a shiny card': { ...openPacks, given: (player) => givePackage(player, 'SHINY', 'STORY'), taps: ['packBtn'], sees: 'okBtn' },
    'cards from a spin': {
      opens() {},
      happens: (player) => sendCards(player, cardsIn(currentAlbum()).slice(4, 10), 'SPIN'),
      sees: 'okBtn',
    },
    'cards of the old album': {
      opens() {},
      happens: (player) => sendCards(player, cardsIn(oldAlbum).slice(12, 15), 'SPIN'),
      sees: 'okBtn',
    },
    'a set is complete': {
      opens() {},
      given: (player) => giveCards(player, cardsIn(currentAlbum()).slice(0, 9), { triggerType: 'STORY' }),
      happens: (player) => sendCards(player, cardsIn(currentAlbum()).slice(9, 10), 'SPIN'),
      taps: ['okBtn'],
      sees: 'coinsTxt',
    },
  },
);
