import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { offeredTabs } from '../../../lobby/tabs/api.ts';
import { GLIM_SHOW_CASTLE_HERO_ID } from '../../../minigames/elevator/api.ts';
import { HeroGames } from '../../../minigames/hero-games/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { glimCardsV2Module } from './module.ts';
import { albumsStandIn } from './stand-in.ts';

test('the tab tells of the shiny show while the castle is open, whatever other heroes can play', async () => {
  const { session, screen, see } = await startGame([glimCardsV2Module], new GameServer(albumsStandIn));
  const playable = new Set([GLIM_SHOW_CASTLE_HERO_ID + 1]);
  const infoOf = (heroId: number) => ({
    heroId,
    gameType: '',
    playMode: '',
    activatable: playable.has(heroId),
    inCooldown: false,
    activationTime: clock.now(),
  });
  answer(HeroGames, { getInfo: (_, { heroId }) => infoOf(heroId), getState: () => [...playable].map(infoOf) })(session);
  const albumTab = () => session.get(offeredTabs).value.find(({ type }) => type === 'GLIM_CARDS');
  await expect.poll(albumTab).toBeDefined();
  await albumTab()!.sections.MAIN!(session, screen);
  const isOn = async () => (await see('sceneAlbumTab.object#shinyShow')).visible;
  await expect.poll(isOn).toBe(false);
  playable.add(GLIM_SHOW_CASTLE_HERO_ID);
  session.publish(HeroGames.stateUpdated, []);
  await expect.poll(isOn).toBe(true);
});
