/**
 * Brings a picture, given as a data URL, to a longest side and a JPEG quality of 0 to 100. One that is transparent
 * somewhere, such as a logo, becomes a PNG; one that the browser can't read stays as it is.
 */
export async function fitPicture(picture: string, side: number, quality: number): Promise<string> {
  const image = Object.assign(new Image(), { src: picture });
  const isReadable = await image.decode().then(
    () => image.naturalWidth > 0,
    () => false,
  );
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d');
  if (!isReadable || !context) return picture;
  const scale = Math.min(1, side / Math.max(image.naturalWidth, image.naturalHeight));
  canvas.width = Math.max(1, Math.round(image.naturalWidth * scale));
  canvas.height = Math.max(1, Math.round(image.naturalHeight * scale));
  context.imageSmoothingQuality = 'high';
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL(isOpaque(context) ? 'image/jpeg' : 'image/png', quality / 100);
}

function isOpaque(context: CanvasRenderingContext2D): boolean {
  const { data } = context.getImageData(0, 0, context.canvas.width, context.canvas.height);
  for (let alpha = 3; alpha < data.length; alpha += 4) if (data[alpha]! < 255) return false;
  return true;
}
