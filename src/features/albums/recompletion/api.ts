import { request, topic } from '../../../runtime/bus.ts';

/** Whether spare cards can be turned into coins now. */
export interface ConversionDuplicatesInfo {
  readonly isAvailable: boolean;
  /** Until when; 0 when that has no end. */
  readonly conversionTime: number;
  readonly duplicatesCount: number;
}
const notAvailable: ConversionDuplicatesInfo = { isAvailable: false, conversionTime: 0, duplicatesCount: 0 };

/** Full albums begin anew, and spare cards turn into coins. */
export const AlbumRecompletion = topic('ALBUM_RECOMPLETION', {
  /** Asks the player whether a full album should begin anew; without an id, the one that they collect. */
  open: request<{ source: string; albumId?: number }>('OpenAlbumRecompletion'),
  /** The same for who has said so already, as to a message of the operators. */
  startNewRound: request('StartNewAlbumRound'),
  /** Lets the player choose spare cards. Answers whether any were turned into coins. */
  startConversion: request<void, boolean>('StartConversionDuplicates', false),
  getConversionInfo: request<void, ConversionDuplicatesInfo>('GetConversionDuplicatesInfo', notAvailable),
});
