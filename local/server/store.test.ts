import { cpSync, mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { Random } from '../../src/runtime/random.ts';
import { newRow, serve } from '../../src/stand-in/memory.ts';
import { keeps, type Player } from '../../src/stand-in/player.ts';
import { everybody } from '../../src/stand-in/storage.ts';
import { answerTo } from '../../src/stand-in/transaction.ts';
import { Store } from './store.ts';

type Bag = Record<string, unknown>;
const bagOf = keeps('test bag', (): Bag => ({ spins: 0, cards: [], best: { win: 0, at: null }, gone: undefined }));
const pageOf = keeps('test page', (): Bag => ({ lines: ['hello'] }));

/** All ways in which kept data changes; most of them keep its shape. */
const deeds: readonly ((bag: Bag, random: Random) => unknown)[] = [
  (bag) => (bag['spins'] as number)++,
  (bag) => (bag['spins'] as number)++,
  (bag, random) => Object.assign(bag['best'] as Bag, { win: random.next(1000) / 8, at: 'night' }),
  (bag, random) => (bag['cards'] as unknown[]).push({ id: random.next(9), isNew: true }),
  (bag) => (bag['cards'] as unknown[]).shift(),
  (bag) => (bag['cards'] as unknown[]).reverse(),
  (bag, random) => (bag[`machine ${random.next(5)}`] = [random.next(9), undefined, NaN]),
  (bag, random) => delete bag[`machine ${random.next(5)}`],
  (bag) => (bag['gone'] = bag['gone'] ? undefined : { again: [[]] }),
  (bag) => (bag['best'] = { at: (bag['best'] as Bag)['at'], win: null }),
];

test('whatever has been answered is there again after the server was killed, in the same order, and what was refused is not', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'players-'));
  const fileOf = (server: number) => join(folder, `${server}`, 'players.db');
  mkdirSync(join(folder, '0'));
  const [random, first] = [new Random(7), new Store(fileOf(0))];
  const id = first.register({ footprint: 'a guest' });
  const opened = [first];
  onTestFinished(() => {
    for (const store of opened) store.close();
    rmSync(folder, { recursive: true });
  });
  const ask = (store: Store, work: (player: Player) => unknown) => answerTo(store.row(id)!, work, 'test');
  const all = (player: Player) => [player.coins, bagOf(player), pageOf(player)];

  for (let request = 0; request < 350; request++) {
    const store = opened.at(-1)!;
    const deed = deeds[random.next(deeds.length)]!;
    ask(store, (player) => {
      player.coins += request;
      if (request % 40 === 0) pageOf(player)['lines'] = [request];
      return deed(bagOf(player), random);
    });
    const refused = () => ask(store, (player) => (Object.assign(bagOf(player), { spins: -1, cards: 'lost' }), JSON.parse('no')));
    if (request % 9 === 0) expect(refused).toThrow('JSON');
    if (request % 50 !== 49) continue;
    await store.saved();
    cpSync(join(folder, `${opened.length - 1}`), join(folder, `${opened.length}`), { recursive: true }); // what a killed server leaves
    opened.push(new Store(fileOf(opened.length)));
    expect(ask(opened.at(-1)!, all)).toBe(ask(store, all));
  }
});

test('a record that is touched alone is saved where it lies by now', () => {
  const row = newRow();
  const cardsIn = (player: Player) => bagOf.peek(player)['cards'] as { id: number }[];
  const rename = (place: number, id: number) =>
    serve(row, (player) => {
      const card = cardsIn(player)[place]!;
      bagOf.touch(player, card);
      card.id = id;
    });
  serve(row, (player) => void (bagOf(player)['cards'] = [{ id: 1 }, { id: 2 }]));
  rename(0, 10);
  serve(row, (player) => void (bagOf(player)['cards'] as unknown[]).reverse());
  rename(1, 11);

  expect(row.saved.read('test bag')).toMatchObject({ cards: [{ id: 2 }, { id: 11 }] });
});

test('two servers with the same file do not mix what they write: who comes second begins anew from the file', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'players-'));
  const [first, second] = [0, 1].map(() => new Store(join(folder, 'players.db'))) as [Store, Store];
  onTestFinished(() => {
    for (const store of [first, second]) store.close();
    rmSync(folder, { recursive: true });
  });
  const add = async (store: Store, card: string) => {
    const cards = answerTo(store.row(everybody)!, (all) => ((bagOf(all)['cards'] as unknown[]).push(card), bagOf(all)['cards']), 'test');
    await store.saved();
    return cards;
  };
  await add(first, 'a');
  await expect(add(second, 'b')).rejects.toThrow('Another game server');
  expect(await add(second, 'c')).toBe('["a","c"]');
  await expect(add(first, 'd')).rejects.toThrow('Another game server');
  expect(await add(first, 'e')).toBe('["a","c","e"]');
});
