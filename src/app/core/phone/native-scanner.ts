import type { CapacitorBarcodeScannerOptions, CapacitorBarcodeScannerPlugin } from '@capacitor/barcode-scanner';
import { registerPlugin } from '@capacitor/core';

// The package's own entry brings a scanner for browsers along, 370 kB that a phone never runs.
const plugin = registerPlugin<CapacitorBarcodeScannerPlugin>('CapacitorBarcodeScanner');

/** One QR code, by the camera at the back; the plugin offers the torch by itself. */
const qrCode: CapacitorBarcodeScannerOptions = {
  hint: 0,
  cameraDirection: 1,
  scanOrientation: 3,
  scanButton: false,
  scanInstructions: ' ',
  scanText: ' ',
};
const CANCELLED = 'OS-PLUG-BARC-0006';

export async function nativeScan(): Promise<string> {
  try {
    return (await plugin.scanBarcode(qrCode)).ScanResult;
  } catch (error) {
    if ((error as { code?: string }).code === CANCELLED) return '';
    throw error;
  }
}
