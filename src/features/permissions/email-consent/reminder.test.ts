import { expect, test } from 'vitest';
import { FieldNode } from '../../../engine/input/field.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { read } from '../../../stand-in/testkit.ts';
import { UserDetailServer } from '../../../store/requests/api.ts';
import scenes from './email-consent.scene.ts';
import { showEmailReminder } from './reminder.ts';
import { EmailConsentServer } from './server.ts';
import { emailConsentStandIn, userDetailsStandIn } from './stand-in.ts';

test('who agreed to letters gives an address after a game, and is not asked again', async () => {
  const server = new GameServer(emailConsentStandIn, userDetailsStandIn);
  const { session, see, tap } = await startGame([], server, scenes);
  await showEmailReminder(session, { isBackFromGame: true }); // nobody may write to them yet
  await server.ask(EmailConsentServer.answer, { isGiven: true });
  await showEmailReminder(session, { isBackFromGame: false });

  const reminder = showEmailReminder(session, { isBackFromGame: true });
  const address = (await see('emailField')) as object as FieldNode;
  expect((await see('bodyTxt')).text).toBe('email_reminder_missing'); // nobody can say whether none is still right
  address.text = 'ada at harbour';
  await tap('confirmBtn');
  await expect.poll(async () => (await see('ruleTxt')).text).toBe('email_reminder_rule');
  address.text = ' ada@harbour.example';
  await tap('confirmBtn');
  await reminder;
  expect(await server.ask(EmailConsentServer.reminder, { isBackFromGame: true })).toEqual({ isDue: false, email: 'ada@harbour.example' });
});

test('what the server says of an address stands unwrapped in its answer', async () => {
  expect(await read(UserDetailServer.sendUserDetail, { details: {} }, { service: {}, result: -90 })).toMatchObject({ result: -90 });
});
