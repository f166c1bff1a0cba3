// The commands of this folder, and the callback for user edits of review notes.
#pragma once

#include "platform/host/drawing/object.h"

void TRevCloud();                 // revision clouds with a note
void TCloudLineAdd();             // further clouds for a note
void TCloudLineDel();             // takes clouds away from notes
void TDrawAnnot();                // a review note with frames and free text
void TAnnotationSet();            // settings of revision clouds
void TAnnotSetting();             // settings of drawn notes
void TSetCheckModi();             // makes notes clouds of a check
void TSHAnnot();                  // hides notes, or shows all
void TCloudLineSH();              // the same with several picks
void TAnnotateSH();               // only the texts of notes
void TSearchAnnot();              // all notes in a small list beside the drawing
void TOutputAnno();               // drawn notes as a table
void TOutputAnnoEx();             // notes of revision clouds as a table
void TAnnotationSearch();         // all notes sorted and filtered, and found on the plan
void CloseAnnotationSearchDlg();  // whenever a drawing closes
int EditSymbModi(AcDbObjectId note);
