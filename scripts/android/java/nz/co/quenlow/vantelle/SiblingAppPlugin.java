package nz.co.quenlow.vantelle;

import android.content.ActivityNotFoundException;
import android.content.Intent;
import android.net.Uri;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;

/**
 * Hands an address to one app alone. Any other app may claim the same scheme, and the address can hold a one-time
 * password.
 */
@CapacitorPlugin(name = "SiblingApp")
public class SiblingAppPlugin extends Plugin {

    @PluginMethod
    public void open(PluginCall call) {
        Intent intent = new Intent(Intent.ACTION_VIEW, Uri.parse(call.getString("address", "")));
        intent.setPackage(call.getString("androidPackage", ""));
        try {
            getActivity().startActivity(intent);
            call.resolve();
        } catch (ActivityNotFoundException failure) {
            call.reject("The app does not take the address", failure);
        }
    }
}
