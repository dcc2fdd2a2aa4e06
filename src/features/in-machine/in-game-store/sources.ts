import { Category, logger } from '../../../runtime/log.ts';
import type { TransactionSourceType } from '../../../runtime/server/kinds.ts';

/** Where a purchase of these types is booked. One that the store doesn't know is reported, and goes there too. */
const converter = (name: string, store: string, types: readonly string[], source: TransactionSourceType) => {
  const log = logger(`${name}TransactionSourceByPurchaseTypeConverter`, Category.MACHINE);
  return (purchaseType: string): TransactionSourceType => {
    if (!types.includes(purchaseType))
      log.error(`InGameStore ${store}: There is no TransactionSourceType for ${name}PurchaseType: ${purchaseType}, will be used default`);
    return source;
  };
};

export const petStorePurchaseTypes = ['PET_STORE_BUNNY_BOX', 'PET_STORE_CAT_BOX', 'PET_STORE_DOG_BOX'] as const;
export const puzzleStorePurchaseTypes = ['PUZZLE_STORE_SMALL_BOX', 'PUZZLE_STORE_MEDIUM_BOX', 'PUZZLE_STORE_LARGE_BOX'] as const;

export const petStoreSource = converter('PetStore', 'PetStore', petStorePurchaseTypes, 'PET_STORE_BOX_PURCHASE');
export const puzzleStoreSource = converter('PuzzleStore', 'PuzzleStore', puzzleStorePurchaseTypes, 'PUZZLE_STORE_BOX_PURCHASE');
