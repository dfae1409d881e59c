/** The card in whose corner a button stands: the card provides itself as this. */
export abstract class NearestCard {
  abstract readonly title: () => string;
  abstract readonly named: () => string | undefined;
}
