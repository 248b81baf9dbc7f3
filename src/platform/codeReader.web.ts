import readerFile from 'zxing-wasm/reader/zxing_reader.wasm';

/** Browsers that read no codes need a decoder, which by default comes from a public network: here it comes with the app. */
export async function prepareCodeReader(): Promise<void> {
  if ('BarcodeDetector' in globalThis) return;
  const { prepareZXingModule } = await import('barcode-detector');
  prepareZXingModule({ overrides: { locateFile: () => readerFile } });
}
