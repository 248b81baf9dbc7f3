import { useEffect, useRef, useState } from 'react';

const PAUSE = 2000;

export type ScannerProps = { goBack: () => void; onBarCodeScanned: (text: string) => void };

/** Passes a scanned code to `onBarCodeScanned`, then ignores further codes for two seconds. */
export function useCameraScanner({ onBarCodeScanned }: ScannerProps) {
  const [scanned, setScanned] = useState(false);
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(pause.current), []);

  const handleBarCodeScanned = ({ data }: { type: string; data: string }) => {
    setScanned(true);
    clearTimeout(pause.current);
    pause.current = setTimeout(setScanned, PAUSE, false);
    if (data) onBarCodeScanned(data);
  };

  return { handleBarCodeScanned, scanned, setScanned };
}
