/*
 * Plays scripted bonus games in a started session, from the request to play to its answer. The
 * first test follows one game through: its script sends an event at the start, then one tool call
 * brings a missing animation and the next starts the trigger that ends the game. The other cases
 * leave out a part of the script that the start needs, and expect the answer `false` and a logged
 * error.
 */
import { expect, test, vi } from 'vitest';
import { ArtEngineBonus } from '../../../framework/art-engine/bonus.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { event, topic } from '../../../runtime/bus.ts';
import { artScript } from './api.ts';
import { automationHandlers } from './automation.ts';
import { artEngineBase } from './module.ts';

const Test = topic('Test', { said: event<string>('Said') });
const on = (trigger: string) => ({ featureId: trigger, trigger, animId: trigger, level: 0 });
/**
 * `Leave` has a trigger but no animation here, so the game can't end by it until a tool brings
 * that animation.
 */
const script = {
  triggers: [on('Start'), on('Leave')],
  anims: [{ animId: 'Start', actionList: [{ type: 'sendStringEvent', topic: 'Test', event: 'Said', message: 'game {gameUid}' }] }],
};

test('a scripted bonus game lasts until its script says so, and tools can change and trigger it meanwhile', async () => {
  const { session } = await startGame([artEngineBase], new GameServer());
  artScript({ resourcePath: 'Chests', load: async () => ({ default: script }) })(session);
  // In lower case this isn't the tag `Machine`, so `sideOf` picks the platform's topic and the
  // engine is found by its path among the running ones.
  const identifier = { resourceTag: 'machine', resourcePath: 'Chests' };
  // Listens before the game is asked for, as the event is sent right at its start.
  const said = session.next(Test.said);
  // Not awaited yet: the answer comes when the game has finished, which the calls below bring
  // about.
  const played = session.ask(ArtEngineBonus.play, { artEngineBonusDto: { ...identifier, gameUid: 'g7', launchMode: 'NEW' } });
  expect(await said).toBe('game g7');

  const call = (path: string, data: object) => automationHandlers(session)[path]!(JSON.stringify(data));
  const leave = { animId: 'Leave', actionList: [{ type: 'sendEvent', topic: 'GB.ArtEngine', event: 'BonusFinished' }] };
  expect(() => call('/start_by_trigger', { Identifier: identifier })).toThrow('Trigger');
  // The order matters: the animation must be there before its trigger is started, or `Leave` would
  // lead to nothing and `played` would stay open.
  expect([
    call('/update_animation', { ArtEngineId: identifier, Data: JSON.stringify(leave) }),
    call('/start_by_trigger', { Identifier: identifier, Trigger: 'Leave' }),
  ]).toEqual(['Successful!!!', 'starting!!!']);
  await played;
});

test.each([
  { why: 'trigger', broken: { ...script, triggers: [] } },
  { why: 'animation', broken: { ...script, anims: [] } },
])('a script without a $why for its start is reported, instead of keeping the player waiting', async ({ broken }) => {
  const { session } = await startGame([artEngineBase], new GameServer());
  artScript({ resourcePath: 'Chests', load: async () => ({ default: broken }) })(session);
  const artEngineBonusDto = { resourceTag: 'chests', resourcePath: 'Chests', gameUid: 'g7', launchMode: 'NEW' };
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  expect(await session.ask(ArtEngineBonus.play, { artEngineBonusDto })).toBe(false);
  // Both cases give the same message, as the check looks for an animation that a `Start` trigger
  // names, and either half may be missing.
  expect(errors.mock.calls.join()).toContain('no trigger "Start"');
  errors.mockRestore();
});
