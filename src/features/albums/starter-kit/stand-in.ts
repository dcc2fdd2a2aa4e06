/** The server's side: a case for every so many different cards, with a pack in it. */

import { SkuId } from '../../../runtime/server/kinds.ts';
import { hears } from '../../../stand-in/events.ts';
import { item } from '../../../stand-in/inventory.ts';
import { operators, picture } from '../../../stand-in/operators.ts';
import { keeps } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { CardsGiven, uniqueCards } from '../glim-cards/collection.stand-in.ts';
import { givePackage, type PackageKind } from '../glim-cards/packs.stand-in.ts';
import { cardsIn, oldAlbum } from '../glim-cards/seasons.stand-in.ts';
import { StarterKitServer } from './server.ts';

const cases: readonly { readonly cards: number; readonly leather: 'bronze' | 'silver' | 'gold'; readonly pack: PackageKind }[] = [
  { cards: 10, leather: 'bronze', pack: 'BRONZE' },
  { cards: 25, leather: 'bronze', pack: 'SILVER' },
  { cards: 45, leather: 'silver', pack: 'SILVER' },
  { cards: 70, leather: 'silver', pack: 'GOLD' },
];

/** How many cases of each round the player has opened, by `album/round`. */
const openedOf = keeps('albumCases', () => ({}) as Record<string, number>);
hears(CardsGiven, (player, { albumId, iteration }) => {
  if (albumId === oldAlbum) return;
  const [opened, key] = [openedOf(player), `${albumId}/${iteration}`];
  const held = uniqueCards(player, albumId, iteration);
  for (let next = cases[opened[key] ?? 0]; next && next.cards <= held; next = cases[opened[key]]) {
    givePackage(player, next.pack, 'ALBUM_CASE', albumId);
    opened[key] = (opened[key] ?? 0) + 1;
  }
});

export const starterKitStandIn = standIn(StarterKitServer, {
  state(player, { albumId, iteration }) {
    const maxPoints = cardsIn(albumId).length;
    const milestones = cases.map(({ cards, leather, pack }) => ({
      points: cards,
      assetId: `album_case_${leather}`,
      rewards: [item(SkuId.STARTER_KIT, { rewards: [item(SkuId.CARD_PACK, { packageId: pack })] })],
    }));
    return {
      points: uniqueCards(player, albumId, iteration),
      maxPoints,
      assetId: 'album_case_gold',
      milestones: [...milestones, { points: maxPoints, assetId: 'album_case_gold', rewards: [] }],
    };
  },
});

const folder = 'glimcardsv2_starter_kit';
operators({
  assets: {
    ...Object.fromEntries(
      ['bronze', 'silver', 'gold'].map((leather) => [
        `album_case_${leather}`,
        [
          picture('case_small', `${folder}/small-${leather}`),
          picture('case_big', `${folder}/big-${leather}`),
          picture('coins_big', `${folder}/coins_big`),
        ],
      ]),
    ),
    [folder]: Object.entries({ simple: '1', gold: '5', ace: '2', wild: 'wild' }).map(([kind, drawn]) =>
      picture(`card_${kind}`, `${folder}/card_${drawn}`),
    ),
  },
});
