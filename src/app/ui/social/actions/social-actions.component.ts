import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { SocialActionsService, type SocialKind, type SocialRecord } from '@data/directory/social-actions.service';
import { IconComponent } from '@ui/basics/icon/icon.component';

/**
 * What one does with a record, on its card and on its profile: contact and chat, then follow, votes and views. What
 * stands inside the tag opens the second row.
 */
@Component({
  selector: 'social-actions',
  imports: [IconComponent, TranslatePipe],
  templateUrl: './social-actions.component.html',
  styleUrls: ['../../../../theme/velquin/item-list.css', './social-actions.component.css'],
})
export class SocialActionsComponent {
  protected readonly social = inject(SocialActionsService);

  readonly kind = input.required<SocialKind>();
  readonly record = input.required<SocialRecord>();
  /** Contact and chat. */
  readonly contact = input(false, { transform: booleanAttribute });
  readonly follow = input(false, { transform: booleanAttribute });
  readonly votes = input(true, { transform: booleanAttribute });

  protected readonly counters = computed(() => this.social.counters(this.kind(), this.record()));
}
