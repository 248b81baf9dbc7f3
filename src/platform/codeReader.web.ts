import readerFile from 'zxing-wasm/reader/zxing_reader.wasm';

/** Some browsers need a decoder for QR codes and barcodes. It is part of the app, not loaded from a public server. */
export async function prepareCodeReader(): Promise<void> {
  if ('BarcodeDetector' in globalThis) return;
  const { prepareZXingModule } = await import('barcode-detector');
  prepareZXingModule({ overrides: { locateFile: () => readerFile } });
}
