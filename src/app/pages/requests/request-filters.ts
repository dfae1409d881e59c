import { Pipe, type PipeTransform } from '@angular/core';
import { networkOrderState, salesStatus } from '@data/requests/labels';
import { CodeLabelPipe } from '@ui/basics/filters/code-label.pipe';

/** The state of a request in words. */
@Pipe({ name: 'networkOrderState', pure: false })
export class NetworkOrderStatePipe extends CodeLabelPipe implements PipeTransform {
  protected override readonly label = networkOrderState;
}

/** The state of an offer, in the network's words and not the ERP's. */
@Pipe({ name: 'salesStatus', pure: false })
export class SalesStatusPipe extends CodeLabelPipe implements PipeTransform {
  protected override readonly label = salesStatus;
}
