/*
 * Makes two preparatory calls, then starts Angular with the root component and logs a start that
 * fails.
 */
import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app/app.component';
import { appConfig } from './app/app.config';
import { blockForeignFrames } from './app/core/links/frames';
import { fetchFirstScreen } from './app/first-screen';

blockForeignFrames();
fetchFirstScreen();
bootstrapApplication(AppComponent, appConfig).catch((error) => console.error(error));
