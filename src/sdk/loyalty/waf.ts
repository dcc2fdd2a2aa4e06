type Fields = Readonly<Record<string, unknown>>;

function read(text: string): Fields {
  try {
    const { service } = JSON.parse(text) as { service?: unknown };
    return service && typeof service === 'object' ? (service as Fields) : {};
  } catch {
    return {}; // no JSON, or null
  }
}

/** Finds out whether the server's front door has answered because of maintenance. A page may give the class a `showPopup`. */
export class WAF {
  readonly #data: { readonly errorDescription: string; readonly supportId: string };

  constructor(response: string) {
    const { error_desc: description, support_id: supportId } = read(response);
    this.#data = { errorDescription: String(description ?? ''), supportId: String(supportId ?? '') };
  }
  hasError(): boolean {
    return this.#data.errorDescription === 'MAINTENANCE';
  }
  getResponseData() {
    return this.#data;
  }
}
