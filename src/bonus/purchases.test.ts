import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../framework/testkit.ts';
import { buy } from '../store/api.ts';
import { RunningGame } from './api.ts';
import { bonusGameModule } from './module.ts';
import { bonusGameStandIn } from './stand-in.ts';

vi.mock('../store/api.ts', async (original) => ({ ...(await original<object>()), buy: vi.fn<typeof buy>() }));

test.each([
  { optionId: 0, buys: 7, why: 'the first option' },
  { optionId: 9, buys: 9, why: 'an option by its id' },
  { optionId: 3, buys: undefined, why: 'nothing, where the page has no such option' },
])('a game buys $why, and hears how it went', async ({ optionId, buys }) => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const options = [{ optionId: 7 }, { optionId: 9 }];
  const page = { pageType: 'GEMS_V2', options, firstOption: options[0] } as never;
  vi.mocked(buy).mockImplementation(async (_, option) => ({ status: 'CANCELED', transactionId: String(option.optionId) }) as never);
  const { session } = await startGame([bonusGameModule], new GameServer(bonusGameStandIn));
  const result = await session.ask(RunningGame.purchase, { page, optionId, source: 'UNKNOWN' });
  expect(result).toEqual(buys && { status: 'CANCELED', transactionId: String(buys) });
  errors.mockRestore();
});
