import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { barIcons } from '../../../lobby/bottom-bar/bar-icon.ts';
import { HeroGames } from '../../../minigames/hero-games/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { AlbumFactory } from '../../albums/album-factory/api.ts';
import { GlimCards } from '../../albums/glim-cards/api.ts';
import { barIcons as iconsModule } from './module.ts';

test("the album's icon is there while the albums are, and counts all that waits in them", async () => {
  const { session } = await startGame([iconsModule], new GameServer());
  const albums = session.child();
  const shown = () => session.get(barIcons).value.map(({ state }) => state.value);
  const cooling = (ms: number) => ({ activatable: false, inCooldown: true, activationTime: clock.now() + ms });
  answer(HeroGames, { getState: () => [cooling(-1), cooling(3_600_000)] })(albums);
  answer(AlbumFactory, { getInfo: () => ({ readyCount: 10 }) })(albums);
  answer(GlimCards, {
    open() {},
    summary: () => ({ albumId: 51, unopenedPacks: 100, isUnpackCardPackFeatureEnabled: true }),
    getWildCardsCount: () => 1000,
  })(albums);
  await expect.poll(shown).toMatchObject([{ badge: 1111, isNew: true }]);
  albums.end();
  expect(shown()).toEqual([]);
});
