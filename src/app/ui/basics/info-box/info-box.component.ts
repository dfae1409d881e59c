import { Component, input, output } from '@angular/core';
import { NoFalseAnswerPipe } from '../filters/no-false.pipe';
import { IconComponent } from '../icon/icon.component';
import type { IconName } from '../icon/icons';

/** Says that there is nothing here, or why; perhaps with a way on. Of class `centre`, it fills the content. */
@Component({
  selector: 'app-info-box',
  imports: [IconComponent, NoFalseAnswerPipe],
  template: `
    <app-icon [name]="iconName() || 'alert-circle-outline'" [style.color]="tone()" />
    <p [style.color]="tone()">{{ msgText() | noFalseAnswer }}</p>
    @if (hideBtn() === false) {
      <button type="button" class="button" (click)="onBtnClicked()">{{ btnText() }}</button>
    }
  `,
  styleUrl: './info-box.css',
  host: { role: 'status' },
})
export class InfoBoxComponent {
  /** Already translated, as is the button's. */
  readonly msgText = input<string>();
  readonly btnText = input<string>();
  readonly iconName = input<IconName>();
  /** Name of a colour of the theme. */
  readonly color = input<string>();
  /** Only a bound `false` shows the button. */
  readonly hideBtn = input<boolean | string>(true);
  readonly btnClicked = output();

  protected readonly tone = () => this.color() && `var(--ion-color-${this.color()})`;

  protected onBtnClicked(): void {
    this.btnClicked.emit();
  }
}
