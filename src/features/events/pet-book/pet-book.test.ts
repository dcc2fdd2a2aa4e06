import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { heroGamesStandIn } from '../../../minigames/hero-games/stand-in.ts';
import { answer } from '../../../runtime/bus.ts';
import { boxesOf, lootBoxStandIn } from '../../in-machine/in-game-store/stand-in.ts';
import { PetBook } from './api.ts';
import { bookConfiguration } from './configuration.ts';
import { petBook } from './module.ts';
import { applyAllRewards } from './rewards.ts';
import { bookOf, petBookStandIn } from './stand-in.ts';

const configuration = {
  CollectionSetNames: ['mages', 'knights'],
  BookComponents: [
    { Name: 'SecondCurrency', SecondCurrencyKey: 7 },
    { Name: 'FutureComponent', Anything: 1 },
    { Name: 'PetBookPopupFactory', PetBookResourceTag: 'pet_book', PetBookResourcePath: 'PetBook/sceneBook@.object' },
  ],
};

test('components that the book does not know are left out, and the others keep their order', () => {
  expect(bookConfiguration(configuration).bookComponents).toEqual([
    { name: 'SecondCurrency', SecondCurrencyKey: 7, SecondCurrencyFormat: '' },
    {
      name: 'PetBookPopupFactory',
      PetBookResourceTag: 'pet_book',
      PetBookResourcePath: 'PetBook/sceneBook@.object',
      PetBookInfoResourcePath: '',
    },
  ]);
});

test('after each reward that has changed the pets, the first component is asked again', async () => {
  const { session } = await startGame([], new GameServer());
  const log: string[] = [];
  let [wild, spins] = [2, 1];
  const any = await applyAllRewards(
    session,
    [
      { tryApplyReward: () => (wild > 0 ? (wild--, log.push('wild'), Promise.resolve(true)) : undefined) },
      { tryApplyReward: () => (spins > 0 ? (spins--, log.push('spins'), Promise.resolve(false)) : undefined) },
    ],
    async () => log.push('pets') > 0,
  );
  expect([any, log]).toEqual([true, ['wild', 'pets', 'wild', 'pets', 'spins']]);
});

test('a wild card fills the set, pays once, and the hero joins', async () => {
  const server = new GameServer({ ...petBookStandIn, ...lootBoxStandIn, ...heroGamesStandIn });
  server.change((player) => {
    boxesOf(player).held = { knights: [0, 1, 2, 3, 4] };
    bookOf(player).wild.push({ guid: 'wild-1', set: 'knights' });
  });
  const coins = server.change(({ coins }) => coins);
  const game = await startGame([petBook], server);
  answer(PetBook, { configuration: () => configuration })(game.session);
  game.session.publish(PetBook.open);
  await game.tap('petBtn');
  await game.tap('sceneWinningPopup@.object#okBtn');
  await game.tap('sceneHeroJoins@.object#okBtn');
  const apply = { guid: 'wild-1', petId: 5 };
  await game.session.ask((await import('./server.ts')).PetBookServer.applyReward, apply);
  expect(server.change((player) => [player.coins > coins, boxesOf(player).held['knights'], bookOf(player).levels])).toEqual([
    true,
    [],
    { knights: 1 },
  ]);
});
