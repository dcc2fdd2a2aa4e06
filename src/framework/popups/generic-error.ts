import { Category, logger } from '../../runtime/log.ts';
import { words } from '../../runtime/words.ts';
import { closes, label } from '../views/view.ts';
import { popup } from './popup.ts';

const log = logger('Views', Category.FEATURE);

/** What went wrong, in the player's words; both are keys of texts. */
interface Trouble {
  readonly title?: string;
  readonly line?: string;
}

/** `host.show(GenericErrorPopup, troubles.editProfileError)` */
export const troubles = {
  /** By the server, whose own number says why. */
  refused: { line: 'popups_message_Refused' },
  loadProfileAvatarsError: { line: 'popups_message_AvatarsNotLoaded' },
  editProfileError: { line: 'popups_message_ProfileNotOpened' },
  savingProfileError: { line: 'popups_message_ProfileNotSaved' },
  glimCardsMaintenance: { title: 'popups_title_BackSoon', line: 'popups_message_AlbumsMaintenance' },
  featureUnavailable: { title: 'titleSorry', line: 'featureCurrentlyNotAvailable' },
} as const satisfies Record<string, Trouble>;

export const GenericErrorPopup = popup(
  'Popups/CommonPopups/sceneGeneralErrorPopup@.object',
  { title: label('titleTxt'), line: label('bodyTxt'), ok: closes('okBtn', 'CLOSE'), close: closes('closeBtn', 'CLOSE') },
  (view, { title = 'popups_title_OopsWithDots', line = 'popups_message_AnErrorOccurred' }: Trouble = {}, host) => {
    view.title.text = words(host, title);
    view.line.text = words(host, line);
    log.warn(`GenericErrorPopup.onShow title:${view.title.text} text:${view.line.text} message:${line}`);
  },
);
