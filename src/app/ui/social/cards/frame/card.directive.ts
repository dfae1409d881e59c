import { Directive, inject, input, TemplateRef } from '@angular/core';

/** What a frame draws for each record; bound to the records, it knows their type. */
@Directive({ selector: 'ng-template[cardOf]' })
export class CardDirective<T> {
  readonly template = inject<TemplateRef<{ $implicit: T }>>(TemplateRef);

  readonly cardOf = input.required<readonly T[]>();

  static ngTemplateContextGuard<T>(_card: CardDirective<T>, _context: unknown): _context is { $implicit: T } {
    return true;
  }
}
