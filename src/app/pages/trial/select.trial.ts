/*
 * Shows the select with one or several values, and with its list long, empty or not there yet. The
 * values live in signals and one form control. Some selects share a signal: a choice under
 * "Cliente" also shows in the disabled one, and the required, loading and empty ones all hold the
 * same value.
 */
import { Component, signal } from '@angular/core';
import { FormControl, FormsModule, ReactiveFormsModule } from '@angular/forms';
import type { IdNamePair, Pair } from '@core/server/types';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { SelectComponent } from '@ui/forms/select/select.component';
import { IonContent } from '@ionic/angular/ion-content';

/**
 * The place in this list makes the id, so a new order would part the preset of kind from its name.
 */
const FIRMS = [
  'Distribuidora Andina de Alimentos, S.A.',
  'Distribuidora El Tornillo',
  'Café Altura',
  'Peña y Hermanos',
];

/** The searchable select in all its states. */
@Component({
  selector: 'app-select-trial',
  imports: [FormsModule, IonContent, PageHeaderComponent, ReactiveFormsModule, SelectComponent],
  template: `
    <app-page-header title="Select" />
    <ion-content>
      <div class="form">
        <app-select class="one" label="Cliente" [items]="firms" [(ngModel)]="firm" />
        <app-select class="several" label="Miembros" multiple clearable [items]="people" [formControl]="members" />
        <app-select class="long" label="Producto" [items]="products" [(ngModel)]="product" />
        <app-select label="Tipo" clearable [searchable]="false" [items]="firms" [(ngModel)]="kind" />
        <app-select label="Obligatorio" invalid [items]="firms" [(ngModel)]="missing" />
        <app-select label="Cargando" [items]="undefined" [(ngModel)]="missing" />
        <app-select label="Vacío" [items]="[]" [(ngModel)]="missing" />
        <app-select label="Desactivado" disabled [items]="firms" [(ngModel)]="firm" />
      </div>
    </ion-content>
  `,
  styleUrl: '../../../theme/erp/page-edit.css',
})
export class SelectTrialPage {
  /**
   * The declared return type makes each entry a pair: the first firm becomes [1, 'Distribuidora
   * Andina de Alimentos, S.A.'].
   */
  protected readonly firms = FIRMS.map((name, index): IdNamePair => [index + 1, name]);
  /**
   * Objects with id and name, where the firms are pairs, so the select meets both shapes.
   */
  protected readonly people = ['Lucía Chimbo Guamán', 'Andrés Villacís', 'Jorge Peñaranda'].map((name, index) => ({
    id: index + 1,
    name,
  }));
  /**
   * Ids 1 to 10000, a list long enough to show how the select copes with its length.
   */
  protected readonly products = Array.from({ length: 10_000 }, (_, index): IdNamePair => [
    index + 1,
    `Producto ${index + 1}`,
  ]);

  /** No longer on offer, yet kept. */
  protected readonly firm = signal<Pair>([99, 'Antiguo cliente']);
  /**
   * Three shapes of a chosen value: 1 is the id of a listed person, 50 is not listed but brings
   * its own name, and 77 is neither listed nor named.
   */
  protected readonly members = new FormControl([1, { id: 50, name: 'Exmiembro' }, 77]);
  /**
   * Found at index 6999, far down the list.
   */
  protected readonly product = signal<Pair>([7000, 'Producto 7000']);
  protected readonly kind = signal<Pair>([2, 'Distribuidora El Tornillo']);
  /**
   * False means nothing chosen.
   */
  protected readonly missing = signal<Pair>(false);
}
