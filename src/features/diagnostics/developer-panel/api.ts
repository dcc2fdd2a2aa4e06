import { request, topic } from '../../../runtime/bus.ts';
import { int } from '../../../runtime/record.ts';
import { savedOnDevice } from '../../../runtime/settings.ts';

/** Which pictures this device loads from the next start on: those for a screen of so many lines. 0: as fits. */
export const ResolutionSettings = savedOnDevice({ customResolution: int });

/** A feature shows its own popups to testers, one after the other and without consequences. */
export const PopupTests = topic('GB.PopupTests', {
  testMegaBonus: request('testMegaBonus'),
  testGlimmerbayUpdateAvailablePopup: request('testGlimmerbayUpdateAvailablePopup'),
  testCollectLimitPopup: request('testCollectLimitPopup'),
  testFriendsPickerPopup: request('testFriendsPickerPopup'),
});
