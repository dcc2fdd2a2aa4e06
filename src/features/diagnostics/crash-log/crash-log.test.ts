import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { logger } from '../../../runtime/log.ts';
import { IGamerSettings } from '../../../runtime/settings.ts';
import { parseCrashText } from './crash-text.ts';
import { behaviorEvents } from './module.ts';

test.each([
  ['OutOfMemory', { type: 'OutOfMemory' }],
  ['OutOfMemory\n', { type: 'OutOfMemory' }],
  ['OutOfMemory\nmain thread', { type: 'OutOfMemory\nmain thread' }],
  ['no memory\nOutOfMemory\nat spin\nat main', { message: 'no memory', type: 'OutOfMemory', stackTrace: 'at spin\nat main' }],
])('a crash reads %j', (text, crash) => expect(parseCrashText(text)).toEqual(crash));

test('the next start tells of a session that has crashed, and not of one that was left', async () => {
  const event = 'BEHAVIOR_SESSION_INTERRUPTED';
  const first = await startGame([behaviorEvents], new GameServer());
  logger('Test').fatal('Nothing goes any more');
  const left = first.session.get(IGamerSettings).get('BehaviorSession')!;
  first.session.end();
  const isForgotten = first.session.get(IGamerSettings).get('BehaviorSession');
  expect([first.told.includes(event), left.includes('Nothing goes any more'), isForgotten]).toEqual([false, true, undefined]);
});

test.each([
  { where: 'a page', away: 'pagehide', back: 'pageshow' },
  { where: 'a phone', away: 'pause', back: 'resume' },
])('whatever goes wrong while $where puts the game away is no crash', async ({ where, away, back }) => {
  const page = new EventTarget();
  if (where === 'a phone') vi.stubGlobal('document', page);
  else vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  const { session } = await startGame([behaviorEvents], new GameServer());
  const kept = () => session.get(IGamerSettings).get('BehaviorSession') !== undefined;
  const isKept = [away, back].map((type) => {
    page.dispatchEvent(new Event(type));
    logger('Test').fatal('The page is going');
    return kept();
  });
  vi.unstubAllGlobals();
  expect(isKept).toEqual([false, true]);
});
