const formats: Readonly<Record<string, (value: number, digits: string) => string>> = {
  D: (value, digits) => (value < 0 ? '-' : '') + String(Math.abs(value)).padStart(Number(digits), '0'),
  F: (value, digits) => value.toFixed(digits === '' ? 2 : Number(digits)),
};

/** "D4" writes at least four digits, "F1" one decimal; texts use them in their places: "{0:D4}". */
export function written(value: string | number, format: string): string {
  const [, kind = '', digits = ''] = /^([DF])(\d*)$/i.exec(format) ?? [];
  const write = formats[kind.toUpperCase()];
  const isNumber = String(value).trim() !== '' && !Number.isNaN(Number(value));
  return write && isNumber ? write(Number(value), digits) : String(value);
}
