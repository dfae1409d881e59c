import { Pipe, type PipeTransform } from '@angular/core';
import * as labels from '@data/erp/labels';
import { CodeLabelPipe } from './code-label.pipe';

/** States of a payment. */
@Pipe({ name: 'paymentStatus', pure: false })
export class PaymentStatusPipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = labels.paymentStatus;
}

/** States of a request for quotation or a purchase order. */
@Pipe({ name: 'purchasesStatus', pure: false })
export class PurchasesStatusPipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = labels.purchasesStatus;
}

/** States of a quotation or a sales order. */
@Pipe({ name: 'salesStatus', pure: false })
export class SalesStatusPipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = labels.salesStatus;
}

/** States of a customer invoice or a vendor bill. */
@Pipe({ name: 'salesInvoiceStatus', pure: false })
export class SalesInvoiceStatusPipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = labels.salesInvoiceStatus;
}

/** Kinds of products. */
@Pipe({ name: 'productType', pure: false })
export class ProductTypePipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = labels.productType;
}

/** What a product's vendor bills are checked against. */
@Pipe({ name: 'purchaseMethodType', pure: false })
export class PurchaseMethodTypePipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = labels.purchaseMethodType;
}

/** Kinds of documents that an invoice can be. */
@Pipe({ name: 'invoiceType', pure: false })
export class InvoiceTypePipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = labels.invoiceType;
}
