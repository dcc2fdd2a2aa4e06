import { expect, test } from 'vitest';
import { SceneNode } from '../../engine/nodes/node.ts';
import { IFeatureProvider } from '../../framework/feature.ts';
import { offer } from '../../framework/screen/outlets.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import type { Content } from '../../framework/widgets/widget.ts';
import { Machines } from '../../machine/api.ts';
import { TabsOutlet } from '../bottom-bar/api.ts';
import { widgetsStandIn } from '../widgets/stand-in.ts';
import { tab, Tabs } from './api.ts';
import { tabsModule } from './module.ts';

const type = 'HALL_OF_FAME';

async function play(loading: Promise<unknown> = Promise.resolve()) {
  const game = await startGame([tabsModule], new GameServer(widgetsStandIn));
  const log: string[] = [];
  game.session.get(IFeatureProvider).isFeatureIdEnabled = (id) => id === 'HallOfFame';
  const content =
    (name: string, ready?: Promise<unknown>): Content =>
    async (host, into) => {
      await ready;
      log.push(name);
      host.own(() => log.push(`${name} gone`));
      into.add(host.own(new SceneNode(into.game)));
    };
  const tooltips = { '': content('hello'), a: content('a'), b: content('b') };
  tab({ type, title: 'fame', icon: '', sections: { MAIN: content('card', loading) }, tooltips })(game.session);
  offer(game.session, TabsOutlet, game.screen);
  await game.see(`tab_${type}`);
  await game.see('tabCard');
  return {
    ...game,
    log,
    tell: (tooltipType: string) => game.session.publish(Tabs.tooltip, { type, tooltipType, showNotificationOnClose: true }),
  };
}

test('tooltips come one after the other, one without content is dropped, and a mark stays', async () => {
  const { log, tell, see } = await play();
  for (const name of ['a', 'unknown', 'b']) tell(name);
  await expect.poll(() => log).toEqual(['a', 'a gone', 'b', 'b gone']);
  expect((await see('tabBadge')).visible).toBe(true);
});

test('a tooltip waits for the card to open, and a spin closes the card', async () => {
  let load = () => {};
  const { session, log, tell, tap } = await play(new Promise<void>((done) => (load = done)));
  await tap('tabBtn');
  tell('a');
  await session.delay(0);
  load();
  await expect.poll(() => log).toEqual(['card', 'a', 'a gone']);
  session.publish(Machines.spinStarted, { machine: 1, bet: 1 });
  await expect.poll(() => log.at(-1)).toBe('card gone');
});

test.each(['is completed', 'fails'])('an onboarding holds tooltips back until it %s', async (end) => {
  const { session, log, tell } = await play();
  const onboarding = async (id: string) => {
    tell('a');
    await session.delay(0);
    log.push(id);
    if (end === 'fails') throw new Error('Broken');
  };
  await session.ask(Tabs.onboarding, { type, onboarding });
  if (end !== 'fails') session.publish(Tabs.onboardingCompleted, { type });
  await expect.poll(() => log).toEqual(['hello', 'hello gone', 'tab_HALL_OF_FAME', 'a', 'a gone']);
});
