import { dynamicAssets } from '../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../runtime/host.ts';
import { assetKeys, createCardAssetsKeys, type Go4ItAssets } from './model.ts';
import type { ChallengeConfig } from './server.ts';

/** The pictures and colours of a season. What the operators have left out, the scene has. */
export async function loadAssets(host: Host, { assetPrefix, cardIds }: ChallengeConfig): Promise<Go4ItAssets> {
  const cards = createCardAssetsKeys(assetPrefix, cardIds);
  const { background, table, cardBack, cardsDeckColor, jokerDeckColor } = assetKeys;
  const keys = [background, table, cardBack, cardsDeckColor, jokerDeckColor].map((keyWith) => keyWith(assetPrefix));
  const ids = [...keys, ...cards.keys()];
  const found = (await host.attempt(host.get(dynamicAssets).get(ids))) ?? [];
  const [backgroundUrl, tableUrl, cardBackUrl] = keys.map((key, i) => found[i]?.media(key));
  const [, , , cardsColor, jokersColor] = keys.map((key, i) => found[i]?.text(key));
  return {
    backgroundUrl,
    tableUrl,
    cardBackUrl,
    cardsDeckColor: cardsColor,
    jokerDeckColor: jokersColor,
    cardAssets: [...cards].flatMap(([key, cardId], i) => {
      const url = found[keys.length + i]?.media(key);
      return url ? { cardId, url } : [];
    }),
  };
}
