import { holder, label, picture, sceneView, states, type ViewOf } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { play } from '../../runtime/steps.ts';
import type { PickItemModel, PuzzleRewardType } from './model.ts';

const amount = ['ShowWinAmount2', 'HideWinAmount2'] as const;

/** What was behind a card. */
export const PickTheDoorItem = sceneView('MiniGame/Glimcity/scenePickTheDoorItem.object', {
  result: states('pickResult', 'hidden', 'COINS', 'GEMS', 'BLAST_EXTRA_PICKS', 'missed_COINS', 'missed_GEMS', 'missed_BLAST_EXTRA_PICKS'),
  ground: states('payStatus', 'free', 'paid'),
  coins: states('winStatus2_numStatus', ...amount),
  coinsPaid: states('winStatus2_numStatusPay', ...amount),
  coinsText: label('coinsTxt'),
  coinsPaidText: label('coinsPayTxt'),
  gemsText: label('gemsTxt'),
  extraPicks: picture('extraPicksImage', 'fit'),
  extraPicksText: label('extraPicksTxt'),
  prize: holder('prize'),
});
type PickTheDoorItemView = ViewOf<typeof PickTheDoorItem>;

interface PickItemResult {
  /** The amount, as the player reads it. */
  readonly valueStr: string;
  readonly reward: { readonly type: PuzzleRewardType; readonly rewardUrl: string };
  readonly item: PickItemModel;
}

function applyCoinsReward({ coins, coinsPaid, coinsText, coinsPaidText }: PickTheDoorItemView, valueStr: string, isPaid: boolean): void {
  coinsText.text = coinsPaidText.text = valueStr;
  coins.state = isPaid ? 'HideWinAmount2' : 'ShowWinAmount2';
  coinsPaid.state = isPaid ? 'ShowWinAmount2' : 'HideWinAmount2';
}

/** Shows it, and lasts until it stands still. */
export function setResult(host: Host, view: PickTheDoorItemView, { valueStr, reward, item: { info } }: PickItemResult): Promise<void> {
  const { type, rewardUrl } = reward;
  const isPaid = info.itemKind === 'PAID';
  if (type === 'COINS') applyCoinsReward(view, valueStr, isPaid);
  else view.coins.state = view.coinsPaid.state = 'HideWinAmount2';
  if (type === 'GEMS') view.gemsText.text = valueStr;
  if (type === 'BLAST_EXTRA_PICKS') {
    view.extraPicks.picture = rewardUrl;
    view.extraPicksText.text = valueStr;
  }
  view.ground.state = isPaid ? 'paid' : 'free';
  return host.animate(play(view.result, info.selected ? type : `missed_${type}`));
}
