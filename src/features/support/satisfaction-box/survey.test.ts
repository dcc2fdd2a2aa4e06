import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { type Device, IDevice } from '../../../net/device.ts';
import { provide } from '../../../runtime/inject.ts';
import { operators } from '../../../stand-in/operators.ts';
import { InApps } from '../../shared/in-app-messages/api.ts';
import { satisfactionBox } from './module.ts';
import { feedbackOf, sampleSurvey, satisfactionStandIn } from './stand-in.ts';

vi.spyOn(console, 'warn').mockReturnValue(); // tests have no pictures
operators({ settings: { SATISFACTION_BOX: { popupSkipFeedbackButtonDelayTimeSec: 0 } } });

test.each<[string, [id: string, row?: number][], object]>([
  ['skipped at once', [['laterBtn']], { rating: -1, fu_question: '', fu_answers: [], isSkipped: true }],
  ['skipped at the reasons', [['optionBtn', 0], ['submitBtn'], ['reasonWidget', 0], ['closeBtn']], { rating: 1, isSkipped: true }],
  [
    'answered, one reason taken back',
    [['optionBtn', 1], ['submitBtn'], ['reasonWidget', 0], ['reasonWidget', 3], ['reasonWidget', 0], ['submitBtn'], ['closeBtn']],
    { rating: 2, fu_question: 'survey_better', fu_answers: ['survey_reason_speed'], isSkipped: false, isExpired: false },
  ],
])('the server learns of a survey that was %s', async (_, taps, feedback) => {
  const server = new GameServer(satisfactionStandIn);
  const { session, tap } = await startGame([satisfactionBox], server);
  const asked = session.ask(InApps.satisfactionBox, { inAppId: 'one', inAppData: sampleSurvey });
  for (const [id, row] of taps) await tap(id, row);
  await asked;
  expect((await server.change(feedbackOf)).given['one']).toMatchObject(feedback);
});

test('who rates the game on a phone without a dialog for it comes to its page in the store', async () => {
  vi.stubGlobal('window', {});
  vi.stubGlobal('document', new EventTarget());
  let isOpen = false;
  document.addEventListener('openRatePage', () => (isOpen = true));
  const { session, tap } = await startGame([satisfactionBox], new GameServer(satisfactionStandIn));
  session.scope.add(provide(IDevice, () => ({ edition: 'mobile' }) as Device));
  const asked = session.ask(InApps.satisfactionBox, { inAppId: 'one', inAppData: sampleSurvey });
  await tap('optionBtn', 4);
  for (const id of ['submitBtn', 'rateBtn', 'closeBtn']) await tap(id);
  await asked;
  vi.unstubAllGlobals();
  expect(isOpen).toBe(true);
});
