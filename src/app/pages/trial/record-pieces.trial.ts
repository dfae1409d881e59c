/*
 * Puts field rows, an HTML view and info boxes on one page, each with a fixed value, so that their
 * states can be seen side by side. Nothing is read from a server: the template binds the constants
 * of the class and writes the other values in place. The scripts, handlers and "javascript:"
 * addresses in the two HTML strings would set the document's title to "harmed", so the title tells
 * whether one of them ran.
 */
import { Component } from '@angular/core';
import type { IdNamePair } from '@core/server/types';
import { IonContent } from '@ionic/angular/ion-content';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { HtmlViewComponent } from '@ui/basics/html-view/html-view.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';

/** Field rows with every kind of value, and HTML that tries to run, to leave and to spread. */
@Component({
  selector: 'app-record-pieces-trial',
  imports: [FieldRowComponent, HtmlViewComponent, InfoBoxComponent, IonContent, PageHeaderComponent],
  template: `
    <app-page-header title="Record pieces" start="none" />
    <ion-content>
      <section id="rows">
        <app-field-row label="MAIL_MESSAGE_SUBJECT" value="Apertura de la sucursal Samborondón" />
        <app-field-row label="MAIL_MESSAGE_SUBJECT" [value]="false" />
        <app-field-row label="MAIL_MESSAGE_RECIPIENTS" [value]="partner" />
        <app-field-row label="MAIL_MESSAGE_RECIPIENTS" [value]="partner" view="/app/sales/client-view/" />
        <div class="pair">
          <app-field-row label="COMUN_INFO" type="date" value="2026-11-02" />
          <app-field-row label="COMUN_INFO" type="date" value="2026-11-02 23:30:00" format="DD/MM/YYYY HH:mm" />
          <app-field-row label="COMUN_INFO" type="yes-no" [value]="true" />
          <app-field-row label="COMUN_INFO" type="amount" [value]="48210.5" />
        </div>
        <app-field-row label="COMUN_INFO" type="mail" value="ana@velquin.example" />
        <app-field-row label="COMUN_INFO" [value]="tags" />
        <app-field-row label="MAIL_MESSAGE_BODY" type="html" [value]="record" />
        <app-field-row label="MAIL_MESSAGE_BODY" type="html" value="<p><br></p>" />
        <app-field-row label="COMUN_INFO"><b>Own content</b></app-field-row>
      </section>

      <section id="post" class="view">
        <app-html-view post [html]="post" />
      </section>

      <app-info-box iconName="information-circle-outline" msgText="No hay elementos" />
      <app-info-box
        iconName="cloud-offline-outline"
        msgText="Error al cargar, no se encontró la página solicitada"
        btnText="Regresar"
        color="danger"
        [hideBtn]="false"
      />
      <app-info-box />
    </ion-content>
  `,
  styles: '.view { padding: var(--vq-space-4); }',
})
export class RecordPiecesTrialPage {
  /**
   * The tag in the name is plain text of the value, so a row that writes names as text shows it
   * letter by letter. Two rows get this same pair, one of them with a view address as well, so the
   * two differ by that input alone.
   */
  protected readonly partner: IdNamePair = [7, 'Distribuidora Andina de Alimentos, S.A. <script>harm(1)</script>'];
  /**
   * Several pairs for one row, where partner is a single one. Without the declared type the
   * compiler would infer arrays of mixed numbers and strings, which are no pairs.
   */
  protected readonly tags: IdNamePair[] = [
    [1, 'Lucía Chimbo Guamán'],
    [2, 'Andrés Villacís'],
  ];
  /**
   * Bound to a row of type "html". If its style were kept whole, the first paragraph would lie
   * over the full screen. The image's handler runs only when its address fails to load, and of the
   * two links one leads to another host, the other to a path of the app.
   */
  protected readonly record = `
    <p style="position: fixed; inset: 0; color: #cf3c4f">Obra en <b>dos etapas</b>:</p>
    <ul><li>permisos</li><li>acabados</li></ul>
    <script>document.title = 'harmed'</script><img src="/web/image/none" onerror="document.title = 'harmed'">
    <a href="https://out.example" onclick="document.title = 'harmed'">Plano</a> de <a href="/services/obra-3">la obra</a>`;
  /**
   * The widths of 3000, 2000 and 900 are there to outgrow a narrow screen. The repeat makes one
   * word of 5 × 12 = 60 letters, with no place to break. Of the two frames, one loads a page by
   * its path, and the other's script would reach for the title of the page around it.
   */
  protected readonly post = `
    <h1 class="info-box centre">Feria de otoño</h1>
    <p>Vea <a href="/groups/acme-5" target="_top">nuestro grupo</a>
      <a href="javascript:document.title = 'harmed'">y esto</a>.</p>
    <img src="/assets/imgs/placeholder.svg" width="3000" style="width: 3000px">
    <table width="2000"><tr><td width="900">${'ancho'.repeat(12)}</td><td>2</td></tr></table>
    <iframe src="/trial-player.html" width="900" height="40"></iframe>
    <iframe src="javascript:parent.document.title = 'harmed'"></iframe>`;
}
