import type { Host, Page } from './phone.ts';

const keys: Readonly<Record<string, number>> = { Backspace: 8, Enter: 13 };

/** A strip at the lower edge stands for the phone's keyboard. What is typed there goes to the game letter by letter. */
export function keyboard(host: Host): Pick<Page, 'showInput' | 'hideInput'> {
  const input = document.querySelector<HTMLInputElement>('#keyboard')!;
  const show = (isShown: boolean) => {
    if (input.hidden === !isShown) return;
    input.hidden = !isShown;
    host.__onKeyboardVisibilityChanged(input.offsetHeight);
  };
  input.addEventListener('input', () => {
    host.__onTextInput(input.value);
    input.value = '';
  });
  input.addEventListener('keydown', (event) => {
    event.stopPropagation();
    const key = keys[event.key];
    if (key) host.__onKeyDown(key, 0);
    if (event.key === 'Escape') input.blur();
  });
  input.addEventListener('blur', () => show(false));
  return {
    showInput(type) {
      input.inputMode = type === 'number' ? 'numeric' : type === 'email' ? 'email' : 'text';
      show(true);
      input.focus();
    },
    hideInput: () => show(false),
  };
}
