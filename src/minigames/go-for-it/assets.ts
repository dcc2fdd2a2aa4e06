/*
 * Fetches what operators have set for a season's look: background, table, card back, deck colours
 * and card faces. loadAssets gathers it all at the start, and withFacesOf later adds faces for
 * cards that turn up in a game state. Whatever can't be had stays undefined or is left out, so a
 * failed load doesn't stop the game.
 */
import { type Color, colorOf } from '../../engine/nodes/values.ts';
import { dynamicAssets } from '../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { assetKeys, cardIdsIn, createCardAssetsKeys, type Go4ItAssets } from './model.ts';
import type { ChallengeConfig, GameState } from './server.ts';

const log = logger('Go4ItAssets', Category.RESOURCES);

/** Operators write it with or without "#". */
export function readColour(written: string | undefined): Color | undefined {
  if (!written) return undefined;
  try {
    // "ff8800", "#ff8800" and "0xff8800" all become "#ff8800".
    return colorOf(written.trim().replace(/^(#|0x)?/i, '#'));
  } catch (error) {
    log.warn('The deck keeps its own colour', error);
    return undefined;
  }
}

async function loadFaces(host: Host, assetPrefix: string, cardIds: readonly number[]): Promise<Go4ItAssets['cardAssets']> {
  const keys = createCardAssetsKeys(assetPrefix, cardIds);
  // The answers come in the order of the keys, which is why the index below finds the right one.
  const found = (await host.attempt(host.get(dynamicAssets).get([...keys.keys()]))) ?? [];
  return [...keys].flatMap(([key, cardId], i) => {
    const url = found[i]?.media(key);
    // A card without a picture is dropped, so withFacesOf will ask for it again.
    return url ? { cardId, url } : [];
  });
}

/** The pictures and colours of a season. What the operators have left out, the scene has. */
export async function loadAssets(host: Host, { assetPrefix, cardIds }: ChallengeConfig, state: GameState): Promise<Go4ItAssets> {
  const { background, table, cardBack, cardsDeckColor, jokerDeckColor } = assetKeys;
  // The order matters: the first three are read as pictures and the last two as texts, by
  // position.
  const keys = [background, table, cardBack, cardsDeckColor, jokerDeckColor].map((keyWith) => keyWith(assetPrefix));
  const [found = [], cardAssets] = await Promise.all([
    host.attempt(host.get(dynamicAssets).get(keys)),
    loadFaces(host, assetPrefix, [...cardIds, ...cardIdsIn(state)]),
  ]);
  const [backgroundUrl, tableUrl, cardBackUrl] = keys.map((key, i) => found[i]?.media(key));
  const [, , , cardsColour, jokersColour] = keys.map((key, i) => found[i]?.text(key));
  return {
    assetPrefix,
    backgroundUrl,
    tableUrl,
    cardBackUrl,
    cardsDeckColor: readColour(cardsColour),
    jokerDeckColor: readColour(jokersColour),
    cardAssets,
  };
}

/** With the faces of cards that the season's list doesn't name. */
export async function withFacesOf(host: Host, assets: Go4ItAssets, state: GameState): Promise<Go4ItAssets> {
  const unknown = cardIdsIn(state).filter((id) => !assets.cardAssets.some(({ cardId }) => cardId === id));
  // Hands back the same object when nothing is new, without a request.
  if (unknown.length === 0) return assets;
  return { ...assets, cardAssets: [...assets.cardAssets, ...(await loadFaces(host, assets.assetPrefix, unknown))] };
}
