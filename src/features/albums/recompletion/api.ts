import { request, topic } from '../../../runtime/bus.ts';

/** What the spare cards of an album are worth now. */
export interface ConversionDuplicatesInfo {
  readonly isAvailable: boolean;
  /** Until when they can be turned into something else. */
  readonly conversionTime: number;
  readonly duplicatesCount: number;
}
const notAvailable: ConversionDuplicatesInfo = { isAvailable: false, conversionTime: 0, duplicatesCount: 0 };

/** Full albums begin anew, and spare cards turn into coins. */
export const AlbumRecompletion = topic('ALBUM_RECOMPLETION', {
  /** Asks the player whether a full album should begin anew; without an id, the one that they collect. */
  open: request<{ source: string; albumId?: number }>('OpenAlbumRecompletion'),
  /** For a message of the operators that has asked already. */
  startNewRound: request('StartNewAlbumRound'),
  /** Lets the player choose spare cards; answers whether any were turned into coins. */
  startConversion: request<void, boolean>('StartConversionDuplicates', false),
  getConversionInfo: request<void, ConversionDuplicatesInfo>('GetConversionDuplicatesInfo', notAvailable),
});
