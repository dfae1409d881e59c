/** The code of every key that an input method takes; Safari tells the Enter that ends a word by this alone. */
const INPUT_METHOD_KEY = 229;

/** Whether a key is part of writing a word, as the Enter that chooses a Chinese one is. */
export const isComposing = (key: KeyboardEvent): boolean => key.isComposing || key.keyCode === INPUT_METHOD_KEY;
