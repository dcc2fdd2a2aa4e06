import { bonusGameRequest, BonusGameServer } from '../../../bonus/api.ts';
import { curves } from '../../../engine/actions/easing.ts';
import { settle } from '../../../engine/layout/layout.ts';
import { middleIn, playMusic, sound } from '../../../framework/motion/motion.ts';
import { orTellFailure } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { build, button, counted, holder, label, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import { newId } from '../../../runtime/base/bytes.ts';
import type { Host } from '../../../runtime/host.ts';
import { safe, Unreachable } from '../../../runtime/server.ts';
import { move, play, wait } from '../../../runtime/steps.ts';
import { collectRewards, rewardCaption, showReward } from '../../../store/rewards/api.ts';
import { HitGameState } from './server.ts';
import { getMultiplierText, getSkuText } from './texts.ts';

const Row = sceneView('HitGame/Main/sceneHitGameRow.object', {
  row: states('row', 'dark', 'lit', 'won'),
  multiplier: label('multiplierTxt'),
});

interface Playing {
  readonly state: HitGameState;
  /** Lets the server choose a row, and pay it. */
  readonly hit: () => Promise<HitGameState>;
}
/** A kangaroo strikes with its hammer, and the puck flies up the rows. */
export const HitGameView = popup(
  'HitGame/Main/sceneHitGame@.object',
  {
    rows: holder('rows'),
    tower: states('tower', 'still', 'struck', 'won'),
    puck: holder('puck'),
    kangaroo: states('kangaroo', 'waits', 'strikes', 'cheers'),
    bell: states('bell', 'still', 'rings'),
    phase: states('phase', 'ready', 'flies', 'won'),
    baseValue: label('baseValueTxt'),
    fullBaseValue: label('fullBaseValueTxt'),
    baseIcon: holder('baseIcon'),
    win: label('winTxt'),
    hit: counted(button('hitBtn')),
    collect: counted(button('collectBtn')),
  },
  async (view, { state, hit }: Playing, host) => {
    playMusic(host, 'HitGame/Main/music');
    view.baseValue.text = rewardCaption(host, state.baseReward, undefined, 'always');
    view.fullBaseValue.text = getSkuText(state.baseReward, true);
    host.start(() => showReward(host, { icon: view.baseIcon }, state.baseReward));
    const rows: ViewOf<typeof Row>[] = [];
    for (const { multiplier } of state.rows.toReversed()) {
      const row = await build(host, Row, view.rows);
      row.multiplier.text = getMultiplierText(multiplier);
      rows.unshift(row); // the highest stands on top
    }

    /** The puck jumps off the pad and runs up beside the rows, whose numbers stay free. */
    async function fly(won: number): Promise<void> {
      view.phase.state = 'flies';
      view.tower.state = 'struck';
      settle(view.tower.game); // the rows have just come
      const beside = view.puck.x - 92;
      const start = view.puck.y - middleIn(view.tower, view.puck).y;
      const heightOf = (row: number) => start + middleIn(view.tower, rows[row]!.row).y;
      for (let row = 0; row <= won; row++) {
        const isLast = row === won;
        const ms = 70 + 260 * (row / rows.length) ** 2;
        await host.animate(move(view.puck, { x: beside, y: heightOf(row) }, ms, isLast ? curves.out : curves.linear));
        rows[row]!.row.state = 'lit';
        await host.animate(sound(`HitGame/Main/${row % 2 ? 'row' : 'row-2'}`));
      }
      if (won === rows.length - 1) await host.animate(sound('HitGame/Main/bell'), play(view.bell, 'rings'));
    }

    /** One that gets lost is told, and the player may strike again. After the second one the game waits on the server. */
    async function strike(): Promise<HitGameState | undefined> {
      for (let tries = 0; tries < 2; tries++) {
        await host.next(view.hit.tapped);
        view.hit.enabled = false;
        const answer = host.wait(hit());
        view.kangaroo.state = 'strikes';
        const blow = host.animate(wait(520), sound('HitGame/Main/strike'));
        const [played] = await Promise.all([orTellFailure(host, answer), blow]);
        if (played) return played;
        view.kangaroo.state = 'waits';
        view.hit.enabled = true;
      }
      return undefined;
    }

    const collected = await collectRewards(host, view.win, async () => {
      const played = state.won < 0 ? await strike() : state;
      if (!played) return undefined;
      const won = Math.min(played.won, rows.length - 1);
      await fly(won);
      rows[won]!.row.state = 'won';
      view.kangaroo.state = 'cheers';
      view.win.text = played.rewards.map((sku) => getSkuText(sku, true)).join(' + ');
      view.phase.state = 'won';
      view.tower.state = 'won';
      await host.animate(sound('HitGame/Main/won'));
      await host.next(view.collect.tapped);
      view.collect.enabled = false;
      return played.rewards;
    });
    return collected ? ('DONE' as const) : ('LATER' as const);
  },
  { showing: 'page', back: false },
);
/** Plays a game that the player holds. One that was played, but not seen to its end, goes on from there. */
export async function playHitGame(host: Host, gameId: string): Promise<void> {
  const request = bonusGameRequest(host, gameId, HitGameState, HitGameState);
  const state = await host.wait(request.startMiniGameRequest());
  if (!state) throw new Unreachable('The hit game was not answered');
  if (state.rows.length === 0) return;
  const hit = async () => {
    // After a lost answer only the preview tells whether the stroke has counted.
    const played = (await request.miniGameActionRequest(0)) ?? (await request.startMiniGameRequest());
    if (!played || played.won < 0) throw new Unreachable('The stroke in the hit game was not answered');
    return played;
  };
  const shown = await interrupt(host, { rank: 'reward', in: ['LOBBY', 'GAME'] }, (me) => me.show(HitGameView, { state, hit }));
  if (shown === 'DONE') await host.attempt(host.ask(safe(BonusGameServer.finish), { gameId, guid: newId() }));
}
