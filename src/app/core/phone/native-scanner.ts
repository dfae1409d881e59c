import {
  CapacitorBarcodeScanner,
  CapacitorBarcodeScannerCameraDirection,
  CapacitorBarcodeScannerTypeHint,
} from '@capacitor/barcode-scanner';

const CANCELLED = 'OS-PLUG-BARC-0006';

/** Scans one QR code with the phone's plugin, which offers the torch itself. */
export async function nativeScan(): Promise<string> {
  try {
    const { ScanResult } = await CapacitorBarcodeScanner.scanBarcode({
      hint: CapacitorBarcodeScannerTypeHint.QR_CODE,
      cameraDirection: CapacitorBarcodeScannerCameraDirection.BACK,
    });
    return ScanResult;
  } catch (error) {
    if ((error as { code?: string }).code === CANCELLED) return '';
    throw error;
  }
}
