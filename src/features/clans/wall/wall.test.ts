import { expect, test, vi } from 'vitest';
import { Game } from '../../../engine/game/game.ts';
import { ListNode } from '../../../engine/input/list.ts';
import { TextNode } from '../../../engine/text/text-node.ts';
import { GameServer } from '../../../framework/testkit.ts';
import { clock } from '../../../runtime/clock.ts';
import { reader } from '../../../runtime/record.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { Signal } from '../../../runtime/signal.ts';
import { ITextResolver } from '../../../runtime/words.ts';
import { raise } from '../../../stand-in/events.ts';
import { TimePassed } from '../../../stand-in/events.ts';
import { days } from '../../../stand-in/time.ts';
import { Clans, getCurrentClanId } from '../clans/api.ts';
import { askToJoin, clans, decide, enter, found } from '../clans/clans.stand-in.ts';
import navigation from '../clans/navigation.scene.ts';
import { clanGame, clanServer } from '../clans/testkit.ts';
import { ClanWall, tradesOnWall } from './api.ts';
import { buildUnread, getUnread } from './counters.ts';
import { type BonusMessage, buildMessages, stateOf, type TextMessage, type WallMessageModel } from './messages.ts';
import { wallModule } from './module.ts';
import { formatLine } from './rows.ts';
import { GettingWallMessageDto, tradeErrors, WallServer, WallTradeServer } from './server.ts';
import { inAllowedSymbols } from './settings.ts';
import { wallStandIn, wallTradeStandIn } from './stand-in.ts';
import { askResultOf } from './trades.ts';
import { WallViewModel } from './view-model.ts';
import wall from './wall.scene.ts';
import { ask, bonusFrom, giveOrder, tradesGood, wallOf, write } from './wall.stand-in.ts';

const visit = (server: GameServer) => clanGame(server, [...navigation, ...wall], wallModule);

const cards = tradesOnWall({
  feature: 'GlimCards',
  name: 'glimcards',
  assetsTag: 'COLLECTIBLES_POPUPS',
  isEnable: () => true,
  drawIcon: async () => {},
  getItemName: async () => 'Moon Pearl',
});

/** Two players in a clan of their own, in which no resident speaks. */
async function pair() {
  const first = clanServer(wallStandIn, wallTradeStandIn);
  const second = new GameServer(first);
  first.change((player) => {
    const clan = found({ name: 'Owls' }, player, { id: second.row.id });
    const livedUntil = clock.now() + days(1); // nobody comes by, however slow the machine is
    Object.assign(clan, { livedUntil });
    Object.assign(wallOf(clan.id), { lines: [], livedUntil });
  });
  const [ann, bo] = [await visit(first), await visit(second)];
  for (const { session } of [ann, bo]) session.publish(Clans.openWall);
  return { ann, bo };
}
type Player = Awaited<ReturnType<typeof visit>>;

async function say({ see, tap }: Player, text: string) {
  const field = await see('inputField');
  Object.assign(field, { text });
  (field as unknown as { changed: Signal<string> }).changed.emit(text);
  await tap('sendBtn');
}
const lines = ({ session }: Player) =>
  session
    .get(Game)
    .screen.all(TextNode)
    .filter(({ id }) => id === 'messageTxt');
const heard = (player: Player) => lines(player).map(({ text }) => text);

/** What the player says next arrives, but its answer gets lost. */
function loseAnswer({ server }: Player): void {
  let isLost = true;
  const send = server.send.bind(server);
  vi.spyOn(server, 'send').mockImplementation(async (call) => {
    const answer = await send(call);
    if (call.path !== WallServer.send.path || !isLost) return answer;
    isLost = false;
    throw new Unreachable('lost');
  });
}

test('two members read each other, and a message whose answer is lost stands there once', async () => {
  const { ann, bo } = await pair();
  await say(ann, 'Hello <b>Bo</b>, see www.example.com');
  await expect.poll(() => heard(bo)).toEqual(['Hello <b>Bo</b>, see www.example.com']);

  loseAnswer(bo);
  await say(bo, 'Hello Ann');
  await expect.poll(() => heard(ann)).toEqual(['Hello <b>Bo</b>, see www.example.com', 'Hello Ann']);
  await expect.poll(() => heard(bo)).toHaveLength(2);
});

test('who has sent something while the line was down finds it on the wall once, and no longer in the field', async () => {
  const { ann, bo } = await pair();
  const field = await bo.see('inputField');
  const { pushed } = bo.server;
  const down = vi.spyOn(pushed, 'emit').mockImplementation(() => {});
  loseAnswer(bo);
  await say(bo, 'Hello Ann');
  await expect.poll(() => heard(ann)).toEqual(['Hello Ann']);
  await expect.poll(() => field.text).toBe('Hello Ann'); // they might want to send it again
  const missed = down.mock.calls.map(([push]) => push);
  down.mockRestore();
  for (const push of missed) pushed.emit(push);
  await expect.poll(() => [heard(bo), field.text]).toEqual([['Hello Ann'], '']);
});

test('what people write is text and nothing else, also where the server lets everything through', async () => {
  const { ann } = await pair();
  await ann.tap('closeBtn');
  const user = { userId: '7', name: '\u202eMia\n' };
  const line = { user, timestampMs: 1 };
  ann.server.answer('assets', () => ({
    assets: [{ id: 'joined', items: [{ name: 'message', kind: 'TEXT', data: '{sender} has joined' }] }],
  }));
  ann.server.answer(WallServer.messages.path, () => ({
    messages: [
      { ...line, messageId: '1', channel: 'CHAT', text: 'See\n\n\n<picture=ui/coin> \u202e https://example.com' },
      { ...line, messageId: '2', channel: 'STATUS', assetId: 'joined' },
    ],
  }));
  ann.session.publish(Clans.openWall);
  await expect.poll(() => heard(ann).sort()).toEqual(['Mia has joined', 'See <picture=ui/coin>   https://example.com']);
  expect(lines(ann).every(({ look }) => look.markup === false)).toBe(true);
});

test('thanks for cards are read also where the operators have no text for them', async () => {
  const { ann } = await pair();
  ann.session.get(ITextResolver).find = (key) => (key === 'wall_cardThanks' ? '{sender} says thanks' : undefined);
  await ann.tap('closeBtn');
  const line = { user: { userId: '7', name: 'Mia' }, timestampMs: 1, messageId: '1', channel: 'STATUS', assetId: 'wall_cardThanks' };
  ann.server.answer('assets', () => ({ assets: [] }));
  ann.server.answer(WallServer.messages.path, () => ({ messages: [line] }));
  ann.session.publish(Clans.openWall);
  await expect.poll(() => heard(ann)).toEqual(['Mia says thanks']);
});

test('a wish is granted once, however many give at the same moment, and the last one reads why', async () => {
  const taken: number[] = [];
  tradesGood('GlimCards', {
    isTraded: () => true,
    take: (giver) => taken.push(giver.id) > 0,
    give: (asker, { itemId }) => void taken.push(-asker.id, Number(itemId)),
  });
  const { ann, bo } = await pair();
  const { clanId, tradeId } = ann.server.change((player) => {
    const clan = clans.of(player)!;
    const resident = clans.newcomers(1)[0]!;
    enter(clan, resident);
    return { clanId: clan.id, tradeId: ask(clan, resident, { feature: 'GlimCards', itemId: '7', itemGroupId: '50' }).id };
  });
  const give = (who: Player) =>
    who.server.ask(WallTradeServer.sendItem, { clanId, tradeId }).then(
      () => 0,
      ({ code }) => code,
    );
  const codes = await Promise.all([give(ann), give(bo), give(ann)]);
  expect(codes).toEqual([0, tradeErrors.ALREADY_GIVEN, 0]); // Ann's second request was a repetition
  expect(taken).toEqual([ann.server.row.id]);
});

test('who gives sees it on the wall, and who is too late reads so', async () => {
  tradesGood('GlimCards', { isTraded: () => true, take: () => true, give: () => {} });
  const { ann, bo } = await pair();
  for (const { session } of [ann, bo]) cards(session);
  const wish = () =>
    ann.server.change((player) => {
      const resident = clans.newcomers(1)[0]!;
      enter(clans.of(player)!, resident);
      return ask(clans.of(player)!, resident, { feature: 'GlimCards', itemId: '7', itemGroupId: '50' });
    });
  wish();
  await ann.tap('actionBtn');
  await expect.poll(() => heard(bo).join()).toContain('wall_says_gave');

  const { id: tradeId } = wish();
  await ann.see('actionBtn');
  const clanId = bo.server.change((player) => clans.of(player)!.id);
  const told = vi.spyOn(ann.server.pushed, 'emit').mockImplementation(() => {}); // the news is still on its way
  await bo.server.ask(WallTradeServer.sendItem, { clanId, tradeId });
  await ann.tap('actionBtn');
  expect((await ann.see('tooltipText')).text).toBe('wall_trade_ALREADY_GIVEN');
  told.mockRestore();
});

test('a resident who was about to help leaves it when a player has been quicker', async () => {
  const got: string[] = [];
  tradesGood('GlimCards', { isTraded: () => true, take: () => true, give: (_, { itemId }) => void got.push(itemId) });
  const { ann, bo } = await pair();
  const { clanId, tradeId } = ann.server.change((player) => {
    const clan = clans.of(player)!;
    enter(clan, clans.newcomers(1)[0]!);
    return { clanId: clan.id, tradeId: ask(clan, player, { feature: 'GlimCards', itemId: '7', itemGroupId: '50' }).id };
  });
  await bo.server.ask(WallTradeServer.sendItem, { clanId, tradeId });
  ann.server.skip(60_000);
  ann.server.raise(TimePassed, undefined);
  expect(got).toEqual(['7']);
});

test('the card that a player wishes for comes from somebody of the clan, who also tells the others', async () => {
  const got: string[] = [];
  tradesGood('GlimCards', { isTraded: () => true, take: () => false, give: (_, { itemId }) => void got.push(itemId) });
  const { ann, bo } = await pair();
  for (const { session } of [ann, bo]) cards(session);
  ann.server.change((player) => enter(clans.of(player)!, clans.newcomers(1)[0]!));
  const answer = await ann.session.ask(ClanWall.askFor, { feature: 'GlimCards', itemId: '7' });
  expect(answer).toEqual({ nextAskAt: expect.any(Number) });
  await expect.poll(() => heard(bo).join()).toContain('wall_wish');
  ann.server.skip(60_000);
  ann.server.change((player) => raise(player, TimePassed, undefined));
  expect(got).toEqual(['7']);
  await expect.poll(() => heard(bo).join()).toContain('wall_says_gave');
  await bo.tap('wallTabBtn', -1);
  await expect.poll(() => heard(bo)).toEqual([expect.stringContaining('wall_says_gave')]);
});

test('who can grant a wish hears of it once: when it comes, or when they get what somebody wishes for', async () => {
  const { ann, bo } = await pair();
  const spares = new Set(['7']);
  tradesOnWall({
    feature: 'GlimCards',
    name: 'glimcards',
    assetsTag: 'COLLECTIBLES_POPUPS',
    isEnable: () => true,
    drawIcon: async () => {},
    getSpares: async (_, { itemId }) => Number(spares.has(itemId)),
  })(bo.session);
  const called: string[] = [];
  bo.session.on(ClanWall.canHelp, ({ itemId }) => void called.push(itemId));
  const wish = (itemId: string) =>
    ann.server.change((player) => ask(clans.of(player)!, player, { feature: 'GlimCards', itemId, itemGroupId: '50' }));
  const [granted] = [wish('9'), wish('8'), wish('7')];
  await expect.poll(() => called).toEqual(['7']);

  spares.add('8').add('9');
  ann.server.change((player) => giveOrder(clans.of(player)!, granted, clans.newcomers(1)[0]!));
  bo.session.publish(ClanWall.sparesChanged, { feature: 'GlimCards' });
  await expect.poll(() => called).toEqual(['7', '8']);
});

test('a bonus that has been collected stays so when the wall opens again, or when another device was faster', async () => {
  const { ann } = await pair();
  const { id: wallId } = ann.server.change((player) => {
    const clan = clans.of(player)!;
    for (const id of ['one', 'two']) write(clan, { channel: 'BONUS', payload: bonusFrom(id, clock.now() + 60_000) });
    return { id: clan.id };
  });
  const open = () => ann.tappable().filter((name) => name.endsWith('#actionBtn')).length;
  await ann.tap('actionBtn');
  await expect.poll(open).toBe(1);
  await ann.tap('closeBtn');
  ann.session.publish(Clans.openWall);
  await ann.see('actionBtn');
  await ann.settle();
  expect(open()).toBe(1);

  for (const bonusId of ['one', 'two']) await ann.server.ask(WallServer.collectBonus, { wallId, bonusId }).catch(() => {});
  await ann.tap('actionBtn');
  await expect.poll(open).toBe(0);
});

test.each([
  { named: {}, who: { id: '7', name: 'Mia' }, why: 'its author' },
  { named: { requesterUserId: '8', userName: 'Leo' }, who: { id: '8', name: 'Leo' }, why: 'whom it names' },
] as const)('who would like to join is $why', async ({ named, who }) => {
  const { ann } = await pair();
  const user = { userId: '7', name: 'Mia' };
  const dto = reader(GettingWallMessageDto)({ messageId: '1', channel: 'JOIN_REQUEST', user, payload: named }, 'message');
  const [message] = await buildMessages(ann.session, [dto]);
  expect(message).toMatchObject({ kind: 'joinRequest', userModel: who });
});

test.each([
  { said: { text: 'Hello' }, kind: 'text' },
  { said: { payload: { challengeId: '1' } }, kind: 'challenge' },
  { said: { payload: { challengeId: '1', rewardId: '2' } }, kind: 'challengeBonus' },
  { said: { payload: { tournamentId: '1' } }, kind: 'tournament' },
  { said: { payload: { orderId: '1', feature: 'GlimCards' } }, kind: 'trade' },
  { said: { payload: { rewardId: '1' } }, kind: 'bonus' },
])('a message of an unknown channel shows as $kind by what it says', async ({ said, kind }) => {
  const { ann } = await pair();
  const dto = reader(GettingWallMessageDto)({ messageId: '1', channel: 'CLAN_NEWS', ...said }, 'message');
  expect(await buildMessages(ann.session, [dto])).toEqual([expect.objectContaining({ kind, channelName: 'CLAN_NEWS' })]);
});

test('the wall of a new clan opens, also where its server has nothing to say yet', async () => {
  const { ann, bo } = await pair();
  await ann.tap('closeBtn');
  ann.server.answer(WallServer.messages.path, () => ({}));
  ann.server.answer(WallServer.unread.path, () => Promise.reject(new Unreachable('no answer')));
  ann.session.publish(Clans.openWall);
  await say(bo, 'Anybody here?');
  await expect.poll(() => heard(ann)).toEqual(['Anybody here?']);
});

test('who has the newest messages before their eyes has read them, also one that has become another since', async () => {
  const { ann } = await pair();
  const waits = async () => (await ann.session.ask(ClanWall.unreadCount)).totalUnreadCount;
  const guest = ann.server.change(() => clans.newcomers(1)[0]!);
  await ann.see('inputField');
  await ann.tap('closeBtn');
  await ann.settle();
  ann.server.change((player) => askToJoin(clans.of(player)!, guest));
  await expect.poll(waits).toBe('1');
  ann.session.publish(Clans.openWall);
  await ann.see('actionBtn');
  ann.server.change((player) => decide(clans.of(player)!, guest.id, true));
  await expect.poll(waits).toBe('0');
});

test('of a thousand messages the wall keeps the newest hundred, and draws those that are seen', async () => {
  const { ann } = await pair();
  await ann.tap('closeBtn');
  const messages = Array.from({ length: 1000 }, (_, i) => ({ messageId: String(i), channel: 'CHAT', timestampMs: i, text: `Line ${i}` }));
  ann.server.answer(WallServer.messages.path, () => ({ messages }));
  ann.session.publish(Clans.openWall);
  await expect.poll(() => heard(ann).includes('Line 999')).toBe(true);
  expect(heard(ann).length).toBeLessThan(25);
  const list = ann.session
    .get(Game)
    .screen.all(ListNode)
    .find(({ id }) => id === 'wallArea')!;
  expect(list.count).toBe(100);
});

test('who has left reads the wall no more', async () => {
  const { ann } = await pair();
  const wallId = ann.server.change((player) => clans.of(player)!.id);
  ann.server.change((player) => enter(found({ name: 'Foxes' }, clans.newcomers(1)[0]!), player));
  await expect(ann.server.ask(WallServer.messages, { wallId, channels: ['CHAT'], count: 5 })).rejects.toThrow('members');
});

test('a wall that refuses the player has nothing for them, and leads to the clan that they are in now', async () => {
  const { ann } = await pair();
  const before = await getCurrentClanId(ann.session);
  const clanId = ann.server.change((player) => {
    const clan = found({ name: 'Foxes' }, clans.newcomers(1)[0]!);
    enter(clan, player); // on another device
    return clan.id;
  });
  expect(await getUnread(ann.session, before, ['CHAT'])).toMatchObject([{ channel: 'CHAT', unreadCount: 0 }]);
  await expect.poll(() => getCurrentClanId(ann.session)).toBe(clanId);
});

test('the wall keeps what it shows: the newest hundred, and all that somebody is reading further up', () => {
  const message = (id: number, at = id): TextMessage => ({
    kind: 'text',
    id: String(id),
    messageId: String(id),
    channelName: 'CHAT',
    timestampMs: at,
    userModel: { id: '1', name: 'Ann', role: 'MEMBER', avatarUrl: '' },
    text: `${id}`,
  });
  const model = new WallViewModel(
    new Map([
      ['ALL', ['CHAT']],
      ['ASKS', ['TRADE']],
    ]),
    100,
  );
  const ids = () => model.messagesIn('ALL').value.map(({ id }) => Number(id));
  for (let id = 1; id <= 1000; id++) model.addMessages([message(id)]);
  expect([ids().length, ids()[0], model.messagesIn('ASKS').value.length]).toEqual([100, 901, 0]);

  model.addMessages([message(1001)], 'ALL');
  expect(ids()).toHaveLength(101);
  model.trim('ALL');
  model.addMessages([message(950), message(2000, 950), message(2001, 950)]); // comes again, and two of the same moment
  expect(ids().slice(46, 52)).toEqual([950, 2000, 2001, 951, 952, 953]);
});

const minute = 60_000;
test.each([
  { message: { kind: 'challenge', ends: 0, expires: 0 }, state: 'EXPIRED', why: 'both at this very moment' },
  { message: { kind: 'challenge', ends: 0, expires: minute }, state: 'ENDED', why: 'its end is reached' },
  { message: { kind: 'tournament', ends: minute, expires: minute }, state: 'ACTIVE', why: 'it runs' },
  {
    message: { kind: 'challengeBonus', ends: -minute, expires: -1, collectState: 'COLLECT_FAILED' },
    state: 'PROCESSED_WITH_ERROR',
    why: 'a failure is remembered',
  },
  { message: { kind: 'bonus', expires: 0 }, state: 'EXPIRED', why: 'its end is now' },
  { message: { kind: 'bonus', expires: minute, isCollectFailed: true }, state: 'ACTIVE', why: 'it may be tried again' },
  { message: { kind: 'bonus', expires: -1, isCollected: true }, state: 'PROCESSED_SUCCESSFULLY', why: 'it has been collected' },
] as const)('$message.kind is $state: $why', ({ message, state }) => {
  vi.spyOn(clock, 'now').mockReturnValue(1000);
  const { ends = 0, expires } = { ...message } as { ends?: number; expires: number };
  const [end, expiry] = [1000 + ends, 1000 + expires];
  const given = {
    ...message,
    challengeEndTimestampMs: end,
    challengeExpireTimestampMs: expiry,
    tournamentEndTimestampMs: end,
    tournamentExpireTimestampMs: expiry,
    clientExpirationTimestampMs: expiry,
  };
  expect(stateOf(given as unknown as WallMessageModel | BonusMessage)).toBe(state);
});

test.each([
  { given: 'Good luck, all! (7:30) ~', allowed: 'Good luck, all! (7:30) ~' },
  { given: 'Café für “dich”…', allowed: 'Cafe fuer "dich"...' },
  { given: 'hi 🎉🎉 привет', allowed: 'hi  ' },
])('$given is written as $allowed', ({ given, allowed }) => expect(inAllowedSymbols(given)).toBe(allowed));

test.each(['SnakeDice', 'snl'])(
  'a wish for dice is read where the server calls them %s, and a gift also without its text',
  async (feature) => {
    const { session } = await visit(clanServer(wallStandIn, wallTradeStandIn));
    const payload = { feature, itemId: 'snl', requesterUserId: '7', userName: 'Mia' };
    const lines = [{ userId: '7' }, { userId: '8' }].map((user, i) => ({ messageId: String(i), channel: 'TRADE', user, payload }));
    const messages = await buildMessages(
      session,
      lines.map((line) => reader(GettingWallMessageDto)(line)),
    );
    expect(messages).toMatchObject([
      { kind: 'trade', item: { feature: 'SnakeDice' } },
      { kind: 'tradeStatus', messageText: 'wall_says_gave' },
    ]);
  },
);

test('names stand in a line as they are, also those that look like a place in it', () => {
  const names = { item: 'Moon Pearl', sender: '{requester}', requester: 'Bo' };
  expect(formatLine('{sender} gave {item} to {requester}', names)).toBe('{requester} gave Moon Pearl to Bo');
  expect(formatLine('Nothing to fill in', names)).toBe('Nothing to fill in');
});

test('unread counts name every channel that was asked for, and none without an answer', () => {
  const counted = { channel: 'A', unreadCount: 3, isOwnMessagesExcluded: true };
  expect(buildUnread([counted, { ...counted, channel: '' }], ['A', 'B'])).toEqual([
    counted,
    { channel: 'B', unreadCount: 0, isOwnMessagesExcluded: false },
  ]);
  expect(buildUnread(undefined, ['A'])).toEqual([]);
});

test.each([
  { errorCode: 3070002, data: { timeToNextAskMs: 5 }, result: 'COOL_DOWN_IS_ACTIVE' },
  { errorCode: 3070001, data: undefined, result: 'USER_NOT_IN_CLAN' },
  { errorCode: 0, data: undefined, result: 'EMPTY' },
  { errorCode: 0, data: { timeToNextAskMs: 0 }, result: { nextAskAt: 1000 } },
])('an ask that is answered with $errorCode and $data ends as $result', ({ errorCode, data, result }) => {
  vi.spyOn(clock, 'now').mockReturnValue(1000);
  const answer = { isSuccess: errorCode === 0, errorCode, data, status: 200, payload: data } as Parameters<typeof askResultOf>[0];
  expect(askResultOf(answer)).toEqual(result);
});
