/** Moves the first image to the end, and any other image one place towards the front. */
export function moveImage<Image>(images: Image[], index: number): Image[] {
  if (images.length < 2) return images;
  if (index === 0) return [...images.slice(1), images[0]];
  const moved = [...images];
  [moved[index - 1], moved[index]] = [moved[index], moved[index - 1]];
  return moved;
}
