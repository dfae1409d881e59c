import { computed, Directive, inject, input, type OnInit } from '@angular/core';
import { Router } from '@angular/router';
import { PagsTool } from '@core/tools/pags-tool';
import type { SocialKind, SocialRecord } from '@data/directory/social-actions.service';
import type { IconName } from '@ui/basics/icon/icons';

/** What differs between the carousels, beside their cards. */
export interface CarouselTable {
  /** A translation key. */
  title: string;
  /** Of the tile that leads to the list. */
  icon: IconName;
  listAddress: string;
  /** The record's id follows. */
  viewAddress: string;
  /** Cards without it have no votes. */
  votes?: SocialKind;
}

/** Cards in a carousel. */
const MAX_TO_SEE = 5;

/** A row of the home screen. A subclass gives the table, and shows `<carousel-frame [carousel]="this">` with its card. */
@Directive()
export abstract class Carousel<T extends SocialRecord> implements OnInit {
  private readonly router = inject(Router);

  readonly itemsList = input<readonly T[]>([]);
  /** How many of the kind the server has. */
  readonly itemsCount = input<number>();

  abstract readonly table: CarouselTable;
  readonly items = computed(() => this.itemsList().slice(0, MAX_TO_SEE));
  /** A full page, behind which more are likely. */
  readonly hasMore = computed(() => this.itemsList().length === MAX_TO_SEE);
  private pages: number[] = [];

  ngOnInit(): void {
    this.pages = PagsTool.getListofPages(this.itemsList());
  }

  openList(): void {
    void this.router.navigateByUrl(this.table.listAddress);
  }

  openRecord({ id }: T): void {
    void this.router.navigateByUrl(this.table.viewAddress + id, { state: { itemsPages: this.pages } });
  }
}
