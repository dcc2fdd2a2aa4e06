/** A page of the machine's makers within ours. It is made when somebody first needs it. */
export class InlineFrame {
  #element: HTMLIFrameElement | undefined;

  constructor(
    private readonly url: string,
    private readonly failed: (event: Event | string) => void,
  ) {}

  get element(): HTMLIFrameElement {
    if (this.#element) return this.#element;
    const element = (this.#element = document.createElement('iframe'));
    element.addEventListener('error', this.failed);
    element.hidden = true;
    element.src = this.url;
    return element;
  }
  show(): void {
    this.element.hidden = false;
  }
  getContentWindow(): Window | null {
    return this.element.contentWindow;
  }
}
