import { closes, label, popup, states } from '../view.ts';

export interface Message {
  readonly title: string;
  /** Up to three lines. */
  readonly lines?: readonly string[];
  /** The captions of one or two buttons. */
  readonly buttons: readonly [first: string, second?: string];
  /** False where the player must choose. */
  readonly close?: boolean;
}

/** Says or asks something that needs no picture of its own. */
export const GenericPopup = popup(
  'Popups/CommonPopups/sceneGenericPopup@.object',
  {
    title: label('titleTxt'),
    body: label('bodyTxt'),
    buttons: states('buttons', 'ShowOneButton', 'ShowTwoButtons'),
    firstName: label('leftTxt'),
    secondName: label('rightTxt'),
    first: closes('leftBtn', 'FIRST_BUTTON'),
    second: closes('rightBtn', 'SECOND_BUTTON'),
    close: closes('closeBtn', 'CLOSE_BUTTON'),
  },
  (view, { title, lines = [], buttons: [first, second], close = true }: Message) => {
    view.title.text = title;
    view.body.text = lines.slice(0, 3).join('\n');
    view.buttons.state = second ? 'ShowTwoButtons' : 'ShowOneButton';
    view.firstName.text = first;
    view.secondName.text = second ?? '';
    view.close.visible = close;
  },
);
GenericPopup.example = { title: 'Leave the table?', lines: ['Your bet stays on the reels.'], buttons: ['STAY', 'LEAVE'] };
