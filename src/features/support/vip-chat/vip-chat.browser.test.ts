import { expect } from 'vitest';
import { test } from '../../../../tools/browser-test.ts';
import type { Player } from '../../../../tools/player.ts';

test.override({ isOnline: true });

async function openChat(player: Player): Promise<void> {
  await player.tap('//menuBtn');
  await player.tap('//itemBtn[.//captionTxt[@text = "VIP CHAT"]]');
}

test('a VIP reads and writes, puts the chat aside, plays on and comes back', async ({ open, page, server }) => {
  await server.control.flags({ VipChat: true });
  const player = await open();
  await player.tap('//menuBtn');
  const unread = await player.read('//itemBtn[.//captionTxt[@text = "VIP CHAT"]]//badgeTxt');
  await player.tap('//itemBtn[.//captionTxt[@text = "VIP CHAT"]]');
  const chat = page.frameLocator('iframe');
  await chat.getByText('Welcome to the VIP chat').waitFor();
  await chat.getByPlaceholder('Write to Vivienne').fill('How many <b>coins</b> do I have?');
  await chat.getByRole('button', { name: 'SEND' }).click();
  await chat.getByText('How many <b>coins</b> do I have?').waitFor();

  await page.getByRole('button', { name: 'Put the chat aside' }).click();
  await page.locator('iframe').waitFor({ state: 'hidden' });
  await openChat(player);
  await chat.getByText('coins at this moment').waitFor();
  await chat.getByRole('button', { name: 'Close' }).click();
  await page.locator('iframe').waitFor({ state: 'detached' });

  await page.route('**/vip/messages', (route) => route.abort());
  await openChat(player);
  await player.tap('//leftBtn'); // of the popup that asks for patience
  await player.tap('//menuBtn');
  const faults = player.faults.filter((line) => !/ERR_FAILED|Failed to open vip chat/.test(line));
  expect([unread, await page.locator('iframe').count(), faults]).toEqual(['1', 0, []]);
});

test('on a phone the chat opens in the web view, and gives the game back', async ({ open, page, server }) => {
  await server.control.flags({ VipChat: true });
  const player = await open('phone.html?login=guest');
  await openChat(player);
  const chat = page.frameLocator('iframe').frameLocator('iframe');
  await chat.getByRole('button', { name: 'How are my coins?' }).click();
  await chat.getByText('coins at this moment').waitFor();
  await chat.getByRole('button', { name: 'Close' }).click();
  await page.locator('iframe').waitFor({ state: 'hidden' });
  expect(player.faults).toEqual([]);
  await player.see('//menuBtn');
});
