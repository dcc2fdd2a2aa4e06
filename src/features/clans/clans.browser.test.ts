import { test } from '../../../tools/browser-test.ts';
import { type Player, tile } from '../../../tools/player.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { item } from '../../stand-in/inventory.ts';
import { nameOf } from '../../stand-in/names-and-avatars.ts';
import { days } from '../../stand-in/time.ts';

/** Each window is another rich player without a clan, who is looking for one. */
const search = '?screen=feature&story=features/clans/clans/search';
const name = 'Tide Pilots';

const openPage = (player: Player, caption: string) => player.tap(`//tabBtn[.//tabTxt[@text = "${caption}"]]`);
const write = async (player: Player, field: string, text: string) => {
  await player.tap(`//${field}`);
  await player.page.keyboard.type(text);
};
/** New cards and the like greet whoever comes out of a popup. */
const getTo = (player: Player, query: string) =>
  player.until(`to get to ${query}`, async () => (await player.touch(query)) || (await player.touch('//closeBtn'), false));

/** Only whom its captain lets in comes to it, so no resident is quicker than the other player. */
async function found(captain: Player): Promise<void> {
  await captain.tap('//createClanBtn');
  await write(captain, 'nameField', name);
  const goOn = (step: string) => captain.tap(`//createSteps[@state = "${step}"]/..//continueBtn`);
  await goOn('PROFILE');
  await goOn('LOGO');
  await captain.tap('//typePRIVATE');
  await goOn('SETTINGS');
  await captain.tap('//createCrewBtn');
  await captain.see(`//clanNameTxt[@text = "${name}"]`);
}

async function invite(captain: Player, friend: Player): Promise<void> {
  const asks = `//nameTxt[@text = "${nameOf(await friend.me())}"]/../..`; // residents may ask to join, too
  await captain.page.evaluate(() => navigator.clipboard.writeText('')); // all windows share one, also with tests before this
  await captain.tap('//clanMainBtn');
  const link = await captain.until('for the invitation', () => captain.page.evaluate(() => navigator.clipboard.readText()));
  await friend.tap('//closeBtn'); // the search
  await friend.page.evaluate((detail) => document.dispatchEvent(new CustomEvent('deeplinksUpdate', { detail })), link);
  await friend.tap('//clanMainBtn[.//*[@text = "ASK"]]');
  await friend.tap('//leftBtn'); // they have read that they will hear from the clan
  await openPage(captain, 'CHAT');
  await captain.tap(`${asks}//actionBtn`);
  await openPage(friend, 'CHAT'); // only members have it
}

async function talk(one: Player, other: Player): Promise<void> {
  for (const [speaker, listener, text] of [
    [one, other, 'Two more spins and the chest is ours!'],
    [other, one, 'On my way'],
  ] as const) {
    await write(speaker, 'inputField', text);
    await speaker.tap('//sendBtn');
    await listener.see(`//messageTxt[@text = "${text}"]`);
  }
}

async function trade(asker: Player, giver: Player): Promise<void> {
  await asker.tap('//extrasBtn');
  await asker.tap('//askBtn[.//askTxt[@text = "ASK FOR A CARD"]]');
  await asker.tap('(//askCardBtn[@touchable])[1]');
  await asker.tap('//askClanBtn');
  await giver.tap('//actionBtn[.//*[@text = "GIVE"]]');
  for (const player of [asker, giver]) await player.see('//messageTxt[contains(@text, " gave ")]');
}

test.override({ device: { permissions: ['clipboard-read', 'clipboard-write'] } });

test('two players found a clan, invite, talk, trade, fill a chest and win a tournament', async ({
  open,
  openAnother,
  server: { control },
}) => {
  const players = await Promise.all([open(search), openAnother(search)]);
  const [ann, bo] = players;
  const [annId, boId] = [await ann.me(), await bo.me()];
  const giveCards = () => control.story(annId, 'features/albums/glim-cards', 'album', 'given');
  await giveCards();
  await giveCards(); // the same ones, so that she can spare them

  /** The lobby itself has something to collect, too, which can still be touched while the popup with the prize opens. */
  const collect = async (player: Player, id: number, prize: string) => {
    await player.see(prize);
    const { balance } = await control.status(id);
    await player.until('to collect', async () => !(await player.sees(prize)) || (await player.touch('//collectBtn'), false));
    await player.until('to be paid', async () => (await control.status(id)).balance > balance);
  };

  await found(ann);
  await invite(ann, bo);
  await talk(ann, bo);
  await trade(bo, ann);

  const machine = tile('OLD TOWN CLASSIC');
  for (const player of players) await getTo(player, machine);
  await control.grant(annId, [item(SkuId.CLAN_POINTS, 999)]);
  await getTo(ann, '//spinBtn');
  await ann.tap('//rewardsBtn'); // of the chest that this spin has filled
  await ann.see('//chestTick');
  await ann.tap('//closeBtn');

  for (const id of [annId, boId]) await control.story(id, 'features/clans/tournaments', 'won', 'happens');
  for (const player of players) await getTo(player, '//homeBtn');
  await collect(ann, annId, '//clanIconHolder');
  await collect(bo, boId, '//clanIconHolder');

  await control.grant(boId, [item(SkuId.CLAN_POINTS, 20_000)]); // chests are paid where all together have earned enough
  await control.skip(days(7));
  await collect(ann, annId, '//chestNameTxt');
});
