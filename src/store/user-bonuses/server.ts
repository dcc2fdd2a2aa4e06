import { anything, endsIn, type Field, int, list, maybe, moment, must, nameIn, num, type Of, reader, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';
import { bonusTypes } from '../../runtime/server/kinds.ts';
import { Sku } from '../rewards/sku.ts';

/** A status code of 0 means that the item was given. The `result` of the first is the coin balance after collecting. */
const SkuUnitResult = { skuUnit: must(Sku), rewardResult: { statusCode: int, result: anything } };

const UserBonus = {
  bonusId: must(text),
  bonusType: nameIn(bonusTypes),
  coins: num,
  skuUnitResults: list(SkuUnitResult),
  /** What only its own feature understands; `getBonusInfo` reads it. */
  bonusInfo: anything,
  /** Most wait for ever. */
  endsIn: maybe(endsIn),
};
export type UserBonus = Of<typeof UserBonus>;

const readHeld = reader({ ...UserBonus, expirationTimeUtc: moment });
/** Some servers tell the time that is left, others the date. */
const HeldBonus: Field<UserBonus> = (raw, at) => {
  const { expirationTimeUtc: date, ...bonus } = readHeld(raw, at);
  return { ...bonus, endsIn: bonus.endsIn ?? (date > 0 ? date : undefined) };
};

/** Some servers tell here only what became of the items. */
const CollectedBonus = { ...UserBonus, bonusId: text };
export type CollectedBonus = Of<typeof CollectedBonus>;

/** All that the items of held bonuses may say: `getAdditionalData(sku, UserBonusSkuData)`. */
export const UserBonusSkuData = {
  coinsMultiplier: num,
  stars: num,
  traderLevel: num,
  pickAmount: num,
  heroId: num,
  machine: num,
  packageId: num,
  duration: num,
  coinsAmount: num,
  amount: num,
  multiplier: num,
  minMultiplier: num,
  maxMultiplier: num,
  minGems: num,
  maxGems: num,
  conditionTag: text,
  pollId: maybe(text),
  machineName: maybe(text),
  jackpotId: maybe(text),
  gameType: maybe(text),
  gameUid: maybe(text),
  boardId: maybe(int),
  tickets: maybe(int),
  game: anything,
  machineId: maybe(int),
  machines: maybe(list(int)),
  subSkuId: maybe(text),
};

/** Milliseconds: the player sees nothing of a prize before. Each pays once, so that it can be asked for again. */
const patience = { timeoutMs: 20_000 };

export const UserBonusServer = server('stage_data:user_bonuses_service_path', {
  list: get('bonuses', {}, { bonuses: list(HeldBonus) }, patience),
  collect: post('bonuses/collect', { bonusId: must(text), source: maybe(text) }, must(CollectedBonus), {
    ...patience,
    hasGuid: true,
  }),
  /** Answers with those that it has collected; where it doesn't name them, in the order of the ids, with null for each that has failed. */
  batchCollect: post(
    'bonuses/batch-collect',
    { bonusIds: list(text) },
    { bonuses: list(maybe(CollectedBonus)) },
    { ...patience, hasGuid: true },
  ),
});
