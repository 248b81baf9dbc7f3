/** The crash service has no browser part. */
export function recordError(_name: string, _text: string): void {}
